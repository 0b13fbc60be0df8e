/*
 * Checks how RuleMatcher joins building rules, with a village of five settlers, for whom From(5)
 * holds and From(6) does not. Joining runs from left to right: 5 Or 4, then And 6, is false, while
 * binding And first would give true.
 */
namespace Tilewake.Tests.Settlements;

public sealed class BuildingRulesTests
{
    /// <summary>
    /// The comparison joins this rule to the one after it, so it has no effect on the last in a
    /// list.
    /// </summary>
    static RuleDataVo From(int settlers, EComparisonType next = EComparisonType.And) =>
        new(ERuleType.SettlersCount, new(settlers), ComparisonType: next);
    static RuleDataVo Both(params RuleDataVo[] rules) => new(ERuleType.None, Rules: rules);

    /// <summary>Whether a village of five settlers fulfils these rules.</summary>
    public static TheoryData<bool, RuleDataVo[]> Cases => new()
    {
        { true, [] },
        { true, [From(5)] },
        { false, [From(5), From(6)] },
        { true, [From(6, EComparisonType.Or), From(5)] },
        { false, [From(5, EComparisonType.Or), From(4), From(6)] },
        { true, [From(5, EComparisonType.Or), Both(From(4), From(6))] },
        { false, [From(5) with { Rules = [From(6)] }] },
        { true, [From(6) with { Rules = [From(5)], ComparisonRules = EComparisonType.Or }] },
    };

    [Theory]
    [MemberData(nameof(Cases))]
    public void Rules_are_combined_from_the_first_to_the_last(bool isMatch, RuleDataVo[] rules)
    {
        var village = new SettlementContext().CreateEntity();
        village.AddPopulation(5);
        var matcher = new RuleMatcher(new RuleFactory([new NoneRuleFactory(), new SettlersCountRuleFactory()]));
        Assert.Equal(isMatch, matcher.IsMatch(village, rules));
    }
}
