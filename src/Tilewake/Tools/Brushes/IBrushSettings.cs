/*
 * Supplies the name and size of the default brush.
 */
namespace Tilewake.Tools;

public interface IBrushSettings
{
    string DefaultBrushName { get; }
    int DefaultBrushSize { get; }
}
