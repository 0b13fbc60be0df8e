/*
 * Lists the races, stored as one byte, with None as 0.
 */
namespace Tilewake.Entities;

public enum ERaceType : byte
{
    None, Human,
}
