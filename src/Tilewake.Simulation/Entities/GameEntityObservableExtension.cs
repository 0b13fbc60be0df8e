/*
 * Turns the death or removal of an entity into an R3 stream. Each subscription gets its own
 * listener object, registered for both events, and whichever comes first ends the stream.
 */
using R3;

namespace Tilewake.Entities;

public static class GameEntityObservableExtension
{
    sealed class DeadOrDestroyObservable(GameEntity entity, Observer<Unit> observer) : IDeadListener, IGameDestroyedListener, IDisposable
    {
        bool isOver;

        public void Begin()
        {
            entity.AddDeadListener(this);
            entity.AddGameDestroyedListener(this);
        }

        public void OnDead(GameEntity entity) => End();
        public void OnDestroyed(GameEntity entity) => End();

        void End()
        {
            // An entity that dies and is destroyed later gets here twice; the second call stops,
            // so the observer has one value.
            if (isOver) return;
            // Set before the observer is called, so that a Dispose during completion leaves the
            // listeners alone.
            isOver = true;
            observer.OnNext(Unit.Default);
            observer.OnCompleted();
        }

        public void Dispose()
        {
            if (isOver || !entity.isEnabled) return;
            isOver = true;
            entity.RemoveDeadListener(this);
            entity.RemoveGameDestroyedListener(this);
        }
    }

    /// <summary>Gives one value when the entity has died or is removed, and then completes.</summary>
    public static Observable<Unit> OnDeadOrDestroyObservable(this GameEntity entity) => Observable.Create<Unit>(observer =>
    {
        var watch = new DeadOrDestroyObservable(entity, observer);
        watch.Begin();
        return watch;
    });
}
