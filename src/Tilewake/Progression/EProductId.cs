/*
 * Numbers the coin packs 2 to 7 and the energy packs 8 to 13, so a name inserted between them
 * shifts the later values.
 */
namespace Tilewake.Progression;

/// <summary>What the store sells.</summary>
public enum EProductId
{
    CoinsPack1 = 2, CoinsPack2, CoinsPack3, CoinsPack4, CoinsPack5, CoinsPack6,
    EnergyPack1, EnergyPack2, EnergyPack3, EnergyPack4, EnergyPack5, EnergyPack6,
}
