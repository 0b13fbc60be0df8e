/*
 * Lets the simulation have a building's sprite set from its entity alone.
 */
namespace Tilewake.Outside;

public interface IBuildingSpriteService
{
    void SetSprite(GameEntity building);
}
