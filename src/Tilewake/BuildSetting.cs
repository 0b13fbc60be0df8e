namespace Tilewake;

public enum EBuildType { Debug, Release }

[Flags]
public enum EStoreType { Editor = 1, GooglePlay = 2, AppStore = 4, Amazon = 8, Huawei = 16, Samsung = 32 }

public interface IBuildSetting
{
    EBuildType BuildType { get; }

    /// <summary>The store that sells the game; <see cref="EStoreType.Editor"/> stands for none.</summary>
    EStoreType StoreType { get; }
}

public sealed record BuildSetting(EBuildType BuildType, EStoreType StoreType = EStoreType.Editor) : IBuildSetting;
