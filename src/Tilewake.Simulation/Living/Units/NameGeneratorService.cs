/*
 * Builds random names from lists of syllables, one set of lists for each ENameConfig. NameTable
 * holds and checks the lists, and NameGeneratorService draws a number of syllables and then the
 * syllables themselves. ConfigureUnitEntityStrategy uses it for new units that have no name yet.
 */
using System.Text;
using Tilewake.Frame;

namespace Tilewake.Living;

public enum ENameConfig { Roman, Fantasy, Asian, HumanSettlement, Custom }

/// <param name="MaximumSyls">One more than the largest number of syllables.</param>
public sealed record NameGeneratorSettingsVo(ENameConfig Type, string[] Prefixes, string[] Bodies, string[] Suffixes, int MinimumSyls,
    int MaximumSyls);

public interface INameGeneratorSettingsDatabase
{
    NameGeneratorSettingsVo GetSettings(ENameConfig config);
    NameGeneratorSettingsVo[] GetConfigs();
}

public sealed record NameTable(NameGeneratorSettingsVo[] Configs) : INameGeneratorSettingsDatabase, ITable
{
    /// <summary>
    /// The number of the enumeration is the index, so the rows must stand in its order.
    /// </summary>
    public NameGeneratorSettingsVo GetSettings(ENameConfig config) => Configs[(int)config];
    public NameGeneratorSettingsVo[] GetConfigs() => Configs;

    public void Check(TableCheck check)
    {
        check.Rows(Configs, c => c.Type);
        // Bodies may be empty if the maximum is 3 or less: at most two syllables are drawn then, a
        // prefix and a suffix.
        foreach (var config in Configs)
            check.That(config.Prefixes.Length > 0 && config.Suffixes.Length > 0 && (config.Bodies.Length > 0 || config.MaximumSyls <= 3),
                $"{config.Type}", "has too few syllables");
    }
}

public interface INameGeneratorService
{
    string GetName(ENameConfig config);
}

/// <summary>Puts names together out of syllables.</summary>
public sealed class NameGeneratorService(INameGeneratorSettingsDatabase database, IRandomProvider random) : INameGeneratorService
{
    /// <summary>
    /// Shared by all calls, so GetName must clear it first and must not run on two threads at once.
    /// </summary>
    readonly StringBuilder builder = new();

    public string GetName(ENameConfig config)
    {
        var settings = database.GetSettings(config);
        int count = random.Range(settings.MinimumSyls, settings.MaximumSyls);
        if (count == 0) return "";
        builder.Clear().Append(Draw(settings.Prefixes));
        builder[0] = char.ToUpperInvariant(builder[0]);
        // Starts at 2 because the prefix and suffix count as syllables: a count of 4 gives a
        // prefix, two bodies and a suffix, and a count of 1 the prefix alone.
        for (int i = 2; i < count; i++) builder.Append(Draw(settings.Bodies));
        if (count > 1) builder.Append(Draw(settings.Suffixes));
        return builder.ToString();
    }

    string Draw(string[] syllables) => syllables[random.Range(syllables.Length)];
}
