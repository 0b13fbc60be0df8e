using Tilewake.Frame;
using Tilewake.Living;

namespace Tilewake.Settlements;

public enum ERuleType { None, HasItem, SettlersCount }

public enum EComparisonType { And, Or }

/// <param name="Text">The item that the rule is about, if it is about one.</param>
/// <param name="Value">The smallest amount with which the rule holds.</param>
public sealed record RuleValueVo(int Value, string Text = "");

/// <summary>A condition that a settlement must meet.</summary>
/// <param name="ComparisonRules">Whether this rule and its own Rules must both hold, or only one of the two.</param>
/// <param name="ComparisonType">Whether the next rule in the same list is joined by And or by Or with all rules before it.</param>
public sealed record RuleDataVo(ERuleType Type, RuleValueVo? Values = null, EComparisonType ComparisonRules = EComparisonType.And,
    RuleDataVo[]? Rules = null, EComparisonType ComparisonType = EComparisonType.And)
{
    public void Check(TableCheck check, string place)
    {
        check.That(Type == ERuleType.None || Values is not null, place, $"{Type} needs its values");
        check.That(Type != ERuleType.HasItem || Enum.TryParse<EItemType>(Values?.Text, out _), place, $"there is no item {Values?.Text}");
        foreach (var rule in Rules ?? []) rule.Check(check, place);
    }
}

/// <summary>Creates the conditions for one type of rule.</summary>
public interface ISpecialRuleFactory
{
    ERuleType Type { get; }
    Func<SettlementEntity, bool> Create(RuleDataVo data);
}

/// <summary>A rule without a condition: it only groups its own Rules.</summary>
public sealed class NoneRuleFactory : ISpecialRuleFactory
{
    public ERuleType Type => ERuleType.None;
    public Func<SettlementEntity, bool> Create(RuleDataVo data) => static _ => true;
}

public sealed class HasItemRuleFactory(IItemService items) : ISpecialRuleFactory
{
    public ERuleType Type => ERuleType.HasItem;

    public Func<SettlementEntity, bool> Create(RuleDataVo data)
    {
        var item = Enum.Parse<EItemType>(data.Values!.Text);
        int amount = data.Values.Value;
        return settlement => items.GetItemAmount(settlement.uid.Value, item) >= amount;
    }
}

public sealed class SettlersCountRuleFactory : ISpecialRuleFactory
{
    public ERuleType Type => ERuleType.SettlersCount;

    public Func<SettlementEntity, bool> Create(RuleDataVo data)
    {
        int settlers = data.Values!.Value;
        return settlement => settlement.population.Value >= settlers;
    }
}

public sealed class RuleFactory(IEnumerable<ISpecialRuleFactory> factories)
{
    readonly ISpecialRuleFactory[] factories = [.. factories];

    public Func<SettlementEntity, bool> Create(RuleDataVo data) =>
        Array.Find(factories, factory => factory.Type == data.Type) is { } special ? special.Create(data)
            : throw new InvalidOperationException($"[RuleFactory] No factory for rule type {data.Type}");
}

/// <summary>Checks whether a settlement meets a list of rules.</summary>
public sealed class RuleMatcher(RuleFactory factory)
{
    readonly Dictionary<RuleDataVo, Func<SettlementEntity, bool>> made = new(ReferenceEqualityComparer.Instance);

    public bool IsMatch(SettlementEntity settlement, RuleDataVo[] rules)
    {
        bool isMatch = true;
        var comparison = EComparisonType.And;
        foreach (var rule in rules)
        {
            isMatch = comparison == EComparisonType.And ? isMatch && IsMatch(settlement, rule) : isMatch || IsMatch(settlement, rule);
            comparison = rule.ComparisonType;
        }
        return isMatch;
    }

    bool IsMatch(SettlementEntity settlement, RuleDataVo data)
    {
        if (!made.TryGetValue(data, out var rule)) made.Add(data, rule = factory.Create(data));
        if (data.Rules is not { Length: > 0 } own) return rule(settlement);
        return data.ComparisonRules == EComparisonType.And ? rule(settlement) && IsMatch(settlement, own)
            : rule(settlement) || IsMatch(settlement, own);
    }
}
