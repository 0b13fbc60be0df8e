using Loom.Drawing;

namespace Loom.Ui;

/// <summary>The pictures of one thing in all its states. A state without a picture of its own looks like the plain one.</summary>
public readonly record struct Look(Sprite? Normal, Sprite? Hovered = null, Sprite? Pressed = null, Sprite? Off = null, Sprite? On = null)
{
    public static implicit operator Look(Sprite? sprite) => new(sprite);

    public Sprite? At(bool isPressed, bool isHovered) => (isPressed ? Pressed : isHovered ? Hovered : null) ?? Normal;
}

/// <summary>The pictures and colours that all parts of the interface share.</summary>
public sealed class Skin(SpriteAtlas atlas)
{
    public static readonly Color Ink = Color.FromBytes(0x22, 0x1c, 0x35);
    public static readonly Color Paper = Color.FromBytes(0xf7, 0xe5, 0xb3);
    public static readonly Color PaperShade = Color.FromBytes(0xd3, 0xa7, 0x66);
    public static readonly Color Wood = Color.FromBytes(0x4d, 0x30, 0x36);
    public static readonly Color Danger = Color.FromBytes(0xd3, 0x3f, 0x35);
    public static readonly Color Good = Color.FromBytes(0x43, 0x91, 0x50);
    public static readonly Color Night = Color.FromBytes(0x1b, 0x33, 0x68);
    public static readonly Color Gold = Color.FromBytes(0xff, 0xc9, 0x40);

    /// <summary>Darkens the picture of what is still locked.</summary>
    public static readonly Color Locked = new(0.6f, 0.56f, 0.64f);

    public Sprite this[string name] => atlas[name];
    public SpriteAtlas Atlas => atlas;

    /// <summary>"slot" with "slot-hovered", "slot-pressed", "slot-off" and "slot-on", as far as they are drawn.</summary>
    public Look States(string name)
    {
        Sprite? find(string state) => atlas.Has(name + state) ? atlas[name + state] : null;
        return new(atlas[name], find("-hovered"), find("-pressed"), find("-off"), find("-on"));
    }
}
