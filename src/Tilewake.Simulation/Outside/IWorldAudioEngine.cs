namespace Tilewake.Outside;

/// <summary>Sounds that have a place in the world.</summary>
public interface IWorldAudioEngine
{
    void Play(string packName, Vector2 position);
}
