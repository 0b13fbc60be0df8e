/*
 * Keeps an ellipse as a mutable value, with x and y at its centre, and tests points against it or
 * measures it. The setters change the variable they are called on, so copies made earlier keep
 * their values.
 */
namespace Tilewake.Foundation;

/// <summary>An ellipse by its centre and its full extents. Not in use.</summary>
public record struct Ellipse(float x, float y, float width, float height)
{
    public Ellipse(Vector2 position, float width, float height) : this(position.X, position.Y, width, height) { }
    public Ellipse(Vector2 position, Vector2 size) : this(position.X, position.Y, size.X, size.Y) { }

    public void Set(float x, float y, float width, float height) => this = new(x, y, width, height);
    public void Set(Ellipse ellipse) => this = ellipse;
    public void Set(Vector2 position, Vector2 size) => this = new(position, size);
    public void SetPosition(float x, float y) => (this.x, this.y) = (x, y);
    public void SetPosition(Vector2 position) => SetPosition(position.X, position.Y);
    public void SetSize(float width, float height) => (this.width, this.height) = (width, height);

    public readonly bool Contains(Vector2 point) => Contains(point.X, point.Y);

    public readonly bool Contains(float pointX, float pointY)
    {
        // Dividing by the radii maps the ellipse onto a unit circle, whose edge counts as inside.
        // For width 4 and height 2 at the origin, (1, 0.5) gives 0.25 + 0.25 and is inside.
        float dx = (x - pointX) / (width / 2), dy = (y - pointY) / (height / 2);
        return dx * dx + dy * dy <= 1;
    }

    public readonly float Area() => width * height * MathF.PI * 0.25f;

    // Ramanujan's approximation
    public readonly float Circumference()
    {
        float a = width / 2, b = height / 2;
        return MathF.PI * (3 * (a + b) - MathF.Sqrt((3 * a + b) * (a + 3 * b)));
    }
}
