/*
 * Tells races apart in one byte, with None as the default value.
 */
namespace Tilewake.Settlements;

public enum ERaceType : byte
{
    None, Human,
}
