/*
 * Gives behaviour trees waits and cooldown marks. A mark only sets a cooldown and lets the tree go
 * on, while a Wait holds the tree until its cooldown has run out. Both use the same cooldown
 * types, so a mark such as "replace tile eating cooldown" also holds up the tasks elsewhere that
 * wait for Harvest.
 */
namespace Tilewake.Ai;

/// <summary>Pauses, and marks that keep something from happening again too soon.</summary>
public sealed class WaitingTasks : ATaskGroup
{
    public WaitingTasks(ICooldownService cooldowns, IUnitSettingsDatabase settings, IRandomProvider random)
    {
        foreach (var (name, type, seconds) in ((string, ECooldownType, float)[])
        [
            ("add pursuit cooldown", ECooldownType.Pursuit, 10), ("replace tile eating cooldown", ECooldownType.Harvest, 2.5f), ("replace corpse eating cooldown", ECooldownType.Harvest, 1),
            ("replace wheat planting cooldown", ECooldownType.Farming, 2), ("replace walkway making cooldown", ECooldownType.Building, 1),
            ("replace garden bed making cooldown", ECooldownType.Building, 1),
        ]) Always(name, e => cooldowns.ReplaceCooldown(e.uid.Value, type, seconds));
        Condition("has pursuit cooldown condition", e => cooldowns.HasCooldown(e.uid.Value, ECooldownType.Pursuit));

        // The pattern matches whatever comes and merely names the settings, so the 0 is never
        // used.
        Wait("idle", ETaskType.Idle, ECooldownType.Idle, e => settings.Get(e.objectType.Value) is var unit ? random.Range((float)unit.MinIdleTime, unit.MaxIdleTime) : 0);
        Wait("harvest cooldown", ETaskType.Harvesting, ECooldownType.Harvest, _ => 4);
        Wait("place foundation cooldown", ETaskType.PlaceFoundation, ECooldownType.Building, _ => 2);

        // The task that the wait itself has set tells that it has run out
        void Wait(string name, ETaskType task, ECooldownType type, Func<GameEntity, float> duration) => Action(name, e =>
        {
            if (cooldowns.HasCooldown(e.uid.Value, type)) return ETaskStatus.Continue;
            // First call: sets task and cooldown. Later calls: Continue while it runs, then
            // Success. The task must differ before a new wait, or it ends at once.
            if (e.task.Value == task) return ETaskStatus.Success;
            e.ReplaceTask(task);
            cooldowns.AddCooldown(e.uid.Value, type, duration(e));
            return ETaskStatus.Continue;
        });
    }
}
