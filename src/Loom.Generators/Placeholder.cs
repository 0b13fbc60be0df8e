/*
 * Holds the component interface's name as text, including its namespace.
 */
namespace Loom.Generators;

internal static class Names
{
    public const string Component = "Loom.Entities.IComponent";
}
