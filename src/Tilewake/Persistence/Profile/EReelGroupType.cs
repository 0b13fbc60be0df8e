namespace Tilewake.Persistence;

/// <summary>Which symbols the reels of the slot machine can show.</summary>
public enum EReelGroupType : byte
{
    Default, Tutorial1, Tutorial2, Tutorial3, Tutorial4, Tutorial5, SpinLowTry, SpinMedTry, SpinHighTry, SpinJackpot, Small, Medium,
    Big, Extra1, Extra2,
}
