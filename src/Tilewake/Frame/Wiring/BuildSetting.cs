/*
 * Tells the kind of build, which the creator passes in, and the store, which is fixed.
 */
namespace Tilewake.Frame;

public enum EBuildType { Debug, Release }

/// <summary>
/// One bit each, so stores can be combined: GooglePlay | AppStore is 6.
/// </summary>
[Flags]
public enum EStoreType { Editor = 1, GooglePlay = 2, AppStore = 4, Amazon = 8, Huawei = 16, Samsung = 32 }

public interface IBuildSetting
{
    EBuildType BuildType { get; }

    /// <summary>Always <see cref="EStoreType.Editor"/> on the desktop.</summary>
    EStoreType StoreType { get; }
}

public sealed record BuildSetting(EBuildType BuildType) : IBuildSetting
{
    public EStoreType StoreType => EStoreType.Editor;
}
