/*
 * Keeps the named materials and the state colours, both given as text and converted once, on
 * construction. The public properties return the text as it came in, while users of the colour
 * interface get the converted colours.
 */
using Loom.Drawing;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Presentation;

public sealed record MaterialVo(string Name, string Tint, string Flash);

public sealed class LookTable(string defaultColor, string plague, string damage, string death, MaterialVo[] materials)
    : IColorsDatabase, IMaterialDatabase, ITable
{
    /// <summary>
    /// Names must be unique, since ToDictionary throws on a second equal key and the table then
    /// can't be constructed.
    /// </summary>
    readonly Dictionary<string, Material> byName =
        materials.ToDictionary(m => m.Name, m => new Material(m.Name) { Tint = m.Tint.ToColor(), Flash = m.Flash.ToColor() });

    public string DefaultColor => defaultColor;
    public string Plague => plague;
    public string Damage => damage;
    public string Death => death;
    public MaterialVo[] Materials => materials;

    Color IColorsDatabase.DefaultColor { get; } = defaultColor.ToColor();
    Color IColorsDatabase.PlagueColor { get; } = plague.ToColor();
    Color IColorsDatabase.DamageColor { get; } = damage.ToColor();
    Color IColorsDatabase.DeathColor { get; } = death.ToColor();

    public Material Get(string name) =>
        byName.TryGetValue(name, out var found) ? found
            : throw new KeyNotFoundException($"[MaterialDatabase] No material with name {name}");

    /// <summary>
    /// Tests for the burning material ahead of use, as Get would throw only once somebody asks for
    /// it.
    /// </summary>
    public void Check(TableCheck check) =>
        check.That(byName.ContainsKey(MaterialNames.BURNING), "materials", $"has none named {MaterialNames.BURNING}");
}
