namespace Tilewake.Ui.Framework;

public interface ISceneService
{
    /// <summary>The latest loading, nothing before the first one.</summary>
    IProgressable? Current { get; }

    IProgressable LoadGameFromSplash();
}

public interface IProgressable
{
    float Progress { get; }
}
