/*
 * Lists the kinds of effect that EffectTypeComponent holds.
 */
namespace Tilewake.Entities;

public enum EEffectType
{
    /// <summary>
    /// Numbers follow the order here: ExpandSettlement3 is 4, but ExpandSettlement4 is 14.
    /// </summary>
    None, Hunger, Plague, Burning, ExpandSettlement3, LavaBurning, LavaImmune, FireImmune, Blessing, Cursing, Accelerating,
    Decelerating, Madness, AcidImmune, ExpandSettlement4, ExpandSettlement5, ExpandSettlement6,
}
