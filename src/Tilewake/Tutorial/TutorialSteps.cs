using Loom.Trees.Steps;
using Loom.Ui;

namespace Tilewake.Tutorial;

sealed class TutorialStep(string name, Func<StepNode> build, TutorialTasks tasks) : ITutorialStepFactory
{
    public int Index { get; set; }
    public string Name => name;

    public IBehaviourTree Create(TutorialEntity step) =>
        new StepTree(new Sequence(build(), tasks.Back(), new Do(() => step.isCompleted = true)));
}

/// <summary>The tour that each new player takes: what he sees, what he has to press, and in which order.</summary>
public sealed class TutorialSteps(TutorialTasks tasks, FirstHuman human, Skin skin, ToolPanelView tools, DrawView map,
    ICameraService camera, SettingButtonView menu, SlotsView slots, TechnologiesView technologies, BuyTechnologyView purchase,
    ISlotMachineService machine, ISlotReelChangeDatabase reels, ITechnologyService learning, IBalanceState balance)
{
    const float CloseLight = 700, SpinTime = 2.5f, TimeToRejoice = 1.5f;

    public IEnumerable<ITutorialStepFactory> All =>
    [
        Step("hello", () => Show("hello")),
        Step("choose_human_tool", ChooseHumanTool),
        Step("draw_human_click", DrawHumanClick),
        Step("intro_energy", () => human.Hold(new Sequence(new Do(human.LookAtHim), Tell("intro_energy")))),
        Step("press_on_energy", PressOnEnergy),
        Step("intro_slot_machine", () => Tell("intro_slot_machine")),
        Step("open_slot_machine", () => Press(() => menu.SlotMachineButton)),
        Step("press_spin", PressSpin),
        Step("intro_technology", () => Tell("intro_technology")),
        Step("close_slot_machine", () => Press(() => slots.CloseButton, CloseLight)),
        Step("open_technology", () => Press(() => menu.TechnologiesButton)),
        Step("press_architecture_technology", () => Press(FindTechnology)),
        Step("press_buy_architecture",
            () => new Sequence(tasks.PointAndClick(() => FindTechnology() is null ? null : purchase.BuyButton),
                tasks.Watch(TimeToRejoice))),
        Step("close_technology", () => Press(() => technologies.CloseButton, CloseLight)),
        Step("end", () => new Sequence(new Do(human.LookAtHim), Show("end"), new Do(human.EnableEnergy))),
    ];

    TutorialStep Step(string name, Func<StepNode> build) => new(name, build, tasks);

    StepNode Show(string name) =>
        new Sequence(tasks.OpenBackground(), tasks.OpenPicture("tutorial.message." + name, skin["tutorial/" + name]), tasks.WaitTap());
    StepNode Tell(string name) => new Sequence(tasks.OpenBackground(), tasks.OpenText("tutorial.message." + name), tasks.WaitTap());
    StepNode Press(Func<Button?> button, float light = TutorialTasks.Light) =>
        new Sequence(tasks.OpenBackground(), tasks.PointAndClick(button, light));

    StepNode ChooseHumanTool()
    {
        ToolItemView? item() => tools.ToolPooledCollection.FirstOrDefault(i => i.ToolType == EToolType.Human);
        return new Sequence(tasks.OpenBackground(), tasks.OpenText("tutorial.message.spawn_human", closesByTap: false),
            tasks.Point(item, TutorialTasks.Until(() => item() is { IsOn: true })));
    }

    StepNode DrawHumanClick() =>
        new Sequence(new Do(human.LookAtLand), tasks.OpenBackground(),
            tasks.Point(() => map, new WaitDrawClickCompleteTask(map, human, camera)), tasks.Back(), tasks.Watch(1));

    StepNode PressOnEnergy() =>
        human.Hold(
            new Sequence(new Do(human.GiveEnergy), tasks.OpenBackground(),
                tasks.Point(human.FindBubble, TutorialTasks.Until(() => !human.HasEnergy)), tasks.Back(), tasks.Watch(TimeToRejoice)));

    // Each spin on reels of its own, as long as there is energy
    StepNode PressSpin()
    {
        StepNode spin(EReelGroupType group) => new Sequence(new Do(() => machine.SetReelsType(group, true)),
            tasks.Point(() => slots.SpinButton, tasks.WaitClick(() => slots.SpinButton)), tasks.Back(), tasks.Watch(SpinTime));
        var spins = reels.GetTutorialReels().Take(machine.Energy / Math.Max(1, machine.Bet.CurrentValue)).Select(spin);
        return new Sequence([tasks.OpenBackground(), .. spins, new Do(() => machine.SetReelsType(EReelGroupType.Default, true)),
            tasks.Watch(TimeToRejoice)]);
    }

    // None when the coins do not suffice: a purchase that fails would open a window of its own
    TechnologyItemView? FindTechnology()
    {
        if (learning.GetTechnologyToLearn() is not { } next || learning.GetTechnologySettings(next).Points > balance.Coins.Value)
            return null;
        var pages = technologies.TechnologiesScrollView;
        return pages.Pages[(int)pages.VisibleEraObservable.CurrentValue].TechnologyItemViewList.FirstOrDefault(
            item => item.IsActive && item.Data.Type == next);
    }
}
