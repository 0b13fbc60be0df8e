/*
 * Lists the eras in order; an unset EraComponent reads as Prehistoric, which is 0.
 */
namespace Tilewake.Entities;

public enum EEraType
{
    Prehistoric, Primal, Agricultural, EMedieval, Medieval,
}
