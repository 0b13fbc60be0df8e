namespace Tilewake.Living;

public interface IPlagueService
{
    /// <summary>If one of the two has the plague, the other one gets it.</summary>
    void Spread(Uid first, Uid second);
}

public sealed class PlagueService(IEffectService effects) : IPlagueService
{
    public void Spread(Uid first, Uid second)
    {
        if (effects.HasEffect(first, EEffectType.Plague)) effects.AddEffect(second, EEffectType.Plague);
        else if (effects.HasEffect(second, EEffectType.Plague)) effects.AddEffect(first, EEffectType.Plague);
    }
}
