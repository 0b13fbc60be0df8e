/*
 * Fills the unit window in independent portions: the handlers derived from AUnitPanelHandler write
 * their own labels, bars or picture. Listen drops the previous unit, remembers the new one and
 * calls Begin, which writes the present values and returns the subscriptions as one disposable.
 * After that the entity calls the On methods as its components change, until Dispose ends it. A
 * handler needs its view from Initialize before Listen, and can be used for one unit after
 * another.
 */
using Loom.Drawing;
using Loom.Ui;
using R3;
using Tilewake.Frame;
using Tilewake.Presentation;
using Tilewake.Settlements;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>Follows one entity at a time.</summary>
public interface IEntityListener : IDisposable
{
    /// <summary>
    /// Replaces the entity followed before, so the caller needn't dispose first. It may be called
    /// again after Dispose.
    /// </summary>
    void Listen(GameEntity entity);
}

/// <summary>Shows some values of a unit, and updates them when they change.</summary>
public abstract class AUnitPanelHandler : APanelHandler<UnitInformationView>, IEntityListener
{
    /// <summary>
    /// Null when no unit is followed, which makes a repeated Dispose do nothing.
    /// </summary>
    GameEntity? unit;
    /// <summary>
    /// Copied when listening starts, because the uid on the entity object is a different one once
    /// the pool has given it to another unit.
    /// </summary>
    Uid uid;
    IDisposable listening = Disposable.Empty;

    public void Listen(GameEntity entity)
    {
        // Has to come first: it needs the old unit, uid and listening, which the next lines
        // overwrite.
        Dispose();
        unit = entity;
        uid = entity.uid.Value;
        listening = Begin(entity);
    }

    public void Dispose()
    {
        // Entity objects come from a pool: this one may be another unit by now
        if (unit is { isEnabled: true, hasUid: true } && unit.uid.Value == uid) listening.Dispose();
        unit = null;
    }

    /// <returns>Ends the listening.</returns>
    protected abstract IDisposable Begin(GameEntity unit);
}

/// <summary>Name, health and hunger.</summary>
public sealed class UnitInfoHandler : AUnitPanelHandler, IGameNameListener, IHealthListener, IMaxHealthListener, IHungerListener,
    IMaxHungerListener
{
    /// <summary>
    /// The maxima aren't written separately, because OnHealth and OnHunger read them from the
    /// entity. They still need listeners of their own, since a new maximum changes the text and the
    /// bar while the value stays.
    /// </summary>
    protected override IDisposable Begin(GameEntity unit)
    {
        OnName(unit, unit.name.Value);
        OnHealth(unit, unit.health.Value);
        OnHunger(unit, unit.hunger.Value);
        return Disposable.Combine(
            EntityExtensions.Listen(this, unit.AddGameNameListener, unit.RemoveGameNameListener),
            EntityExtensions.Listen(this, unit.AddHealthListener, unit.RemoveHealthListener),
            EntityExtensions.Listen(this, unit.AddMaxHealthListener, unit.RemoveMaxHealthListener),
            EntityExtensions.Listen(this, unit.AddHungerListener, unit.RemoveHungerListener),
            EntityExtensions.Listen(this, unit.AddMaxHungerListener, unit.RemoveMaxHungerListener));
    }

    public void OnName(GameEntity entity, string value) => View.TitleText.Text = value;
    public void OnHealth(GameEntity entity, int value) => Fill(View.HealthBar, View.HealthText, value, entity.maxHealth.Value);
    /// <summary>
    /// Takes the maximum from the entity through OnHealth instead of using value.
    /// </summary>
    public void OnMaxHealth(GameEntity entity, int value) => OnHealth(entity, entity.health.Value);
    public void OnHunger(GameEntity entity, int value) => Fill(View.HungryBar, View.HungryText, value, entity.maxHunger.Value);
    public void OnMaxHunger(GameEntity entity, int value) => OnHunger(entity, entity.hunger.Value);

    static void Fill(Slider bar, Label text, int value, int most)
    {
        text.Text = $"{value}/{most}";
        // The cast prevents whole-number division: health 30 of 40 gives 0.75, where 30 / 40 would
        // give 0. Math.Max keeps a maximum of 0 from dividing by zero, so 0 of 0 sets the bar to
        // 0.
        bar.Value = (float)value / Math.Max(1, most);
    }
}

/// <summary>Age, kills, home, experience and level.</summary>
public sealed class UnitParametersHandler(ISettlementService settlements) : AUnitPanelHandler, IGameAgeListener, IKillsListener,
    ISettlementListener, IExperienceListener, INextLevelExperienceListener, ILevelListener
{
    protected override IDisposable Begin(GameEntity unit)
    {
        OnAge(unit, unit.age.Value);
        OnKills(unit, unit.kills.Value);
        // A unit without a home has no settlement component to read, so Uid.Empty stands for that
        // and OnSettlement shows a dash.
        OnSettlement(unit, unit.hasSettlement ? unit.settlement.Uid : Uid.Empty);
        // OnExperience also reads the amount needed for the next level, so 120 of 200 is written
        // as 120/200.
        OnExperience(unit, unit.experience.Value);
        OnLevel(unit, unit.level.Index);
        return Disposable.Combine(
            EntityExtensions.Listen(this, unit.AddGameAgeListener, unit.RemoveGameAgeListener),
            EntityExtensions.Listen(this, unit.AddKillsListener, unit.RemoveKillsListener),
            EntityExtensions.Listen(this, unit.AddSettlementListener, unit.RemoveSettlementListener),
            EntityExtensions.Listen(this, unit.AddExperienceListener, unit.RemoveExperienceListener),
            EntityExtensions.Listen(this, unit.AddNextLevelExperienceListener, unit.RemoveNextLevelExperienceListener),
            EntityExtensions.Listen(this, unit.AddLevelListener, unit.RemoveLevelListener));
    }

    /// <summary>
    /// Only whole years are shown; the rest of the AgeDate is left out.
    /// </summary>
    public void OnAge(GameEntity entity, AgeDate value) => View.AgeValue.Text = $"{value.Years}";
    public void OnKills(GameEntity entity, int value) => View.KillsValue.Text = $"{value}";
    public void OnSettlement(GameEntity entity, Uid uid) =>
        View.HomeValue.Text = uid == Uid.Empty ? "-" : settlements.GetSettlementName(uid);
    public void OnExperience(GameEntity entity, int value) => View.ExperienceValue.Text = $"{value}/{entity.nextLevelExperience.Value}";
    public void OnNextLevelExperience(GameEntity entity, int value) => OnExperience(entity, entity.experience.Value);
    public void OnLevel(GameEntity entity, int index) => View.LevelValue.Text = $"{index}";
}

/// <summary>Damage, defence, speed, dodge, accuracy and friends.</summary>
public sealed class UnitStatsHandler : AUnitPanelHandler, IDamageListener, IDefenceListener, ISpeedListener, IDodgeListener,
    IAccuracyListener, IFriendsListener
{
    /// <summary>
    /// These figures don't depend on each other, so each listener method writes just its own label.
    /// </summary>
    protected override IDisposable Begin(GameEntity unit)
    {
        OnDamage(unit, unit.damage.Value);
        OnDefence(unit, unit.defence.Value);
        OnSpeed(unit, unit.speed.Value);
        OnDodge(unit, unit.dodge.Value);
        OnAccuracy(unit, unit.accuracy.Value);
        OnFriends(unit, unit.friends.Value);
        return Disposable.Combine(
            EntityExtensions.Listen(this, unit.AddDamageListener, unit.RemoveDamageListener),
            EntityExtensions.Listen(this, unit.AddDefenceListener, unit.RemoveDefenceListener),
            EntityExtensions.Listen(this, unit.AddSpeedListener, unit.RemoveSpeedListener),
            EntityExtensions.Listen(this, unit.AddDodgeListener, unit.RemoveDodgeListener),
            EntityExtensions.Listen(this, unit.AddAccuracyListener, unit.RemoveAccuracyListener),
            EntityExtensions.Listen(this, unit.AddFriendsListener, unit.RemoveFriendsListener));
    }

    public void OnDamage(GameEntity entity, int value) => View.DamageLabel.Text = $"{value}";
    public void OnDefence(GameEntity entity, int value) => View.DefenceLabel.Text = $"{value}";
    /// <summary>
    /// Rounded to a whole number: 3.7 is shown as 4.
    /// </summary>
    public void OnSpeed(GameEntity entity, float value) => View.SpeedLabel.Text = $"{value:F0}";
    /// <summary>
    /// A fraction becomes a percentage without decimals: 0.256 is shown as 26%.
    /// </summary>
    public void OnDodge(GameEntity entity, float value) => View.DodgeLabel.Text = $"{value * 100:F0}%";
    public void OnAccuracy(GameEntity entity, float value) => View.AccuracyLabel.Text = $"{value * 100:F0}%";
    public void OnFriends(GameEntity entity, int value) => View.FriendsLabel.Text = $"{value}";
}

/// <summary>The picture of the unit standing still.</summary>
public sealed class UnitSpriteHandler(UnitSprites looks) : AUnitPanelHandler
{
    protected override IDisposable Begin(GameEntity unit)
    {
        View.UnitIcon.Sprite = looks.Icon(unit);
        // The sprite is read once per Listen and nothing is subscribed, so there is nothing to
        // end.
        return Disposable.Empty;
    }
}

/// <summary>The colours that spells and settlements give the unit.</summary>
public sealed class UnitMaterialHandler : AUnitPanelHandler, IMaterialListener, IMaterialRemovedListener, IDefaultMaterialListener
{
    protected override IDisposable Begin(GameEntity unit)
    {
        // Serves as the first fill too, because it asks the entity for its present material
        // instead of being given one.
        OnMaterialRemoved(unit);
        return Disposable.Combine(
            EntityExtensions.Listen(this, unit.AddMaterialListener, unit.RemoveMaterialListener),
            EntityExtensions.Listen(this, unit.AddMaterialRemovedListener, unit.RemoveMaterialRemovedListener),
            EntityExtensions.Listen(this, unit.AddDefaultMaterialListener, unit.RemoveDefaultMaterialListener));
    }

    public void OnMaterial(GameEntity entity, Material value) => View.UnitIcon.Material = value;
    /// <summary>
    /// The new default isn't put in directly, because GetMaterial decides what the unit shows now.
    /// </summary>
    public void OnDefaultMaterial(GameEntity entity, Material value) => OnMaterialRemoved(entity);
    public void OnMaterialRemoved(GameEntity entity) => View.UnitIcon.Material = entity.GetMaterial();
}
