using Loom.Trees;
using Loom.Trees.Steps;
using Loom.Ui;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.SettlementBot;
using Tilewake.Tools;
using Tilewake.Ui.Screens;

namespace Tilewake.Tutorial;

sealed class TutorialStep(string name, Func<StepNode> build, TutorialTasks tasks) : ITutorialStepFactory
{
    public int Index { get; set; }
    public string Name => name;

    public IBehaviourTree Create(TutorialEntity step) =>
        new StepTree(new Sequence(build(), tasks.BackWindowTask(), TutorialTasks.CompleteTutorialStepTask(step)));
}

/// <summary>The tour that each new player takes: what he sees, what he has to press, and in which order.</summary>
public sealed class TutorialSteps(TutorialTasks tasks, FirstHuman human, Skin skin, ToolPanelView tools, DrawView map,
    ICameraService camera, SettingButtonView menu, SlotsView slots, TechnologiesView technologies, BuyTechnologyView purchase,
    ISlotMachineService machine, ISlotReelChangeDatabase reels, ITechnologyService learning, IBalanceState balance)
{
    const float CloseLight = 700, SpinTime = 2.5f, TimeToRejoice = 1.5f;

    public IEnumerable<ITutorialStepFactory> All =>
    [
        HelloTutorialStepFactory, ChooseHumanToolTutorialStepFactory, DrawHumanClickTutorialStepFactory, IntroEnergyTutorialStepFactory,
        PressOnEnergyTutorialStepFactory, IntroSlotMachineTutorialStepFactory, OpenSlotMachineTutorialStepFactory,
        PressSpinSlotTutorialStepFactory, IntroTechnologyTutorialStepFactory, CloseSlotMachineTutorialStepFactory,
        OpenTechnologyTutorialStepFactory, PressOnTechnologyTutorialStepFactory, PressBuyArchitectureTutorialStepFactory,
        CloseTechnologyTutorialStepFactory, EndTutorialStepFactory,
    ];

    TutorialStep Step(string name, Func<StepNode> build) => new(name, build, tasks);

    StepNode Show(string name) => new Sequence(tasks.OpenWindowTask(),
        tasks.OpenTutorialWindowTask("tutorial.message." + name, skin["tutorial/" + name]), tasks.WaitTutorialViewClosedTask());
    StepNode Tell(string name) => new Sequence(tasks.OpenWindowTask(), tasks.OpenTextTutorialWindowTask("tutorial.message." + name),
        tasks.WaitTutorialViewClosedTask());
    StepNode Press(Func<Button?> button, float light = TutorialTasks.Light) =>
        new Sequence(tasks.OpenWindowTask(), tasks.PointAndClick(button, light));

    ITutorialStepFactory HelloTutorialStepFactory => Step("hello", () => Show("hello"));

    ITutorialStepFactory ChooseHumanToolTutorialStepFactory => Step("choose_human_tool", () =>
    {
        ToolItemView? item() => tools.ToolPooledCollection.FirstOrDefault(i => i.ToolType == EToolType.Human);
        return new Sequence(tasks.OpenWindowTask(), tasks.OpenTextTutorialWindowTask("tutorial.message.spawn_human", closesByTap: false),
            tasks.Point(item, TutorialTasks.WaitToggleActiveTask(item)));
    });

    ITutorialStepFactory DrawHumanClickTutorialStepFactory => Step("draw_human_click", () =>
        new Sequence(new Do(human.LookAtLand), tasks.OpenWindowTask(),
            tasks.Point(() => map, new WaitDrawClickCompleteActiveTask(map, human, camera)), tasks.BackWindowTask(), tasks.Watch(1)));

    ITutorialStepFactory IntroEnergyTutorialStepFactory => Step("intro_energy", () =>
        human.Hold(new Sequence(new Do(human.LookAtHim), Tell("intro_energy"))));

    ITutorialStepFactory PressOnEnergyTutorialStepFactory => Step("press_on_energy", () =>
        human.Hold(
            new Sequence(new Do(human.GiveEnergy), tasks.OpenWindowTask(),
                tasks.Point(human.FindBubble, TutorialTasks.WaitClickOnBubbleTask(human)), tasks.BackWindowTask(),
                tasks.Watch(TimeToRejoice))));

    ITutorialStepFactory IntroSlotMachineTutorialStepFactory => Step("intro_slot_machine", () => Tell("intro_slot_machine"));
    ITutorialStepFactory OpenSlotMachineTutorialStepFactory => Step("open_slot_machine", () => Press(() => menu.SlotMachineButton));

    // Each spin on reels of its own, as long as there is energy
    ITutorialStepFactory PressSpinSlotTutorialStepFactory => Step("press_spin", () =>
    {
        StepNode spin(EReelGroupType group) => new Sequence(new Do(() => machine.SetReelsType(group, true)),
            tasks.Point(() => slots.SpinButton, TutorialTasks.WaitClickOnButtonTask(() => slots.SpinButton)), tasks.BackWindowTask(),
            tasks.Watch(SpinTime));
        var spins = reels.GetTutorialReels().Take(machine.Energy / Math.Max(1, machine.Bet.CurrentValue)).Select(spin);
        return new Sequence([tasks.OpenWindowTask(), .. spins, new Do(() => machine.SetReelsType(EReelGroupType.Default, true)),
            tasks.Watch(TimeToRejoice)]);
    });

    ITutorialStepFactory IntroTechnologyTutorialStepFactory => Step("intro_technology", () => Tell("intro_technology"));
    ITutorialStepFactory CloseSlotMachineTutorialStepFactory =>
        Step("close_slot_machine", () => Press(() => slots.CloseButton, CloseLight));
    ITutorialStepFactory OpenTechnologyTutorialStepFactory => Step("open_technology", () => Press(() => menu.TechnologiesButton));
    ITutorialStepFactory PressOnTechnologyTutorialStepFactory => Step("press_architecture_technology", () => Press(FindTechnology));

    ITutorialStepFactory PressBuyArchitectureTutorialStepFactory => Step("press_buy_architecture", () =>
        new Sequence(tasks.PointAndClick(() => FindTechnology() is null ? null : purchase.BuyButton), tasks.Watch(TimeToRejoice)));

    ITutorialStepFactory CloseTechnologyTutorialStepFactory =>
        Step("close_technology", () => Press(() => technologies.CloseButton, CloseLight));

    ITutorialStepFactory EndTutorialStepFactory => Step("end", () =>
        new Sequence(new Do(human.LookAtHim), Show("end"), new Do(human.EnableEnergy)));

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
