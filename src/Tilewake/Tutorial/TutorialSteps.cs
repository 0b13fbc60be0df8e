using Loom.Trees;
using Loom.Trees.Steps;
using Loom.Ui;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Progression;
using Tilewake.Tools;
using Tilewake.Ui.Screens;

namespace Tilewake.Tutorial;

sealed class TutorialStep(string name, Func<StepNode> build, TutorialTasks tasks) : ITutorialStepFactory
{
    public int Index { get; set; }
    public string Name => name;

    public IBehaviourTree Create(TutorialEntity step) =>
        new StepTree(new Sequence(new Do(tasks.Unlock), build(), tasks.BackWindowTask(), TutorialTasks.CompleteTutorialStepTask(step)));
}

/// <summary>The tutorial for new players: what they see, what they have to press, and in which order.</summary>
public sealed class TutorialSteps(TutorialTasks tasks, FirstHuman human, TutorialCamera camera, Skin skin, ToolPanelView tools,
    DrawView map, SettingButtonView menu, SlotsView slots, TechnologiesView technologies, BuyTechnologyView purchase,
    ISlotMachineService machine, ISlotReelChangeDatabase reels, ITechnologyService learning, IBalanceState balance)
{
    const float CloseLight = 700, SpinTime = 2.5f, TimeToRejoice = 1.5f, TimeToSee = 0.5f;
    const int Energy = 3;

    public IEnumerable<ITutorialStepFactory> All =>
    [
        HelloTutorialStepFactory, ChooseHumanToolTutorialStepFactory, DrawHumanClickTutorialStepFactory, IntroEnergyTutorialStepFactory,
        PressOnEnergyTutorialStepFactory, IntroSlotMachineTutorialStepFactory, OpenSlotMachineTutorialStepFactory,
        PressSpinSlotTutorialStepFactory, IntroTechnologyTutorialStepFactory, CloseSlotMachineTutorialStepFactory,
        OpenTechnologyTutorialStepFactory, PressOnTechnologyTutorialStepFactory, PressBuyArchitectureTutorialStepFactory,
        CloseTechnologyTutorialStepFactory, EndTutorialStepFactory,
    ];

    // The human waits from step to step, so that he stays in view and builds his first house there
    TutorialStep Step(string name, Func<StepNode> build) => new(name, () =>
    {
        // Locks the interface, since the next step begins a frame later: in between, the mouse wheel could turn a page (ScrollPages)
        var step = new Sequence(build(), new Do(tasks.Lock));
        return new Do(() =>
        {
            human.Hold();
            return step.Update();
        }, exit: step.End);
    }, tasks);

    StepNode Show(string name) => new Sequence(tasks.OpenWindowTask(),
        tasks.OpenTutorialWindowTask("tutorial.message." + name, skin["tutorial/" + name]));
    StepNode Tell(string name) => new Sequence(tasks.OpenWindowTask(), tasks.OpenTextTutorialWindowTask("tutorial.message." + name),
        tasks.WaitTutorialViewClosedTask());
    StepNode Press(Func<Button?> button, float light = TutorialTasks.Light) =>
        new Sequence(tasks.OpenWindowTask(), tasks.PointAndClick(button, light));

    ITutorialStepFactory HelloTutorialStepFactory => Step("hello", () =>
        new Sequence(Show("hello"), tasks.WaitTutorialViewClosedTask()));

    // If a human lives from an earlier start, the player need not put down another one
    ITutorialStepFactory ChooseHumanToolTutorialStepFactory => Step("choose_human_tool", () =>
    {
        if (human.Find() is not null) return Nothing;
        return new Sequence(tasks.OpenWindowTask(), tasks.OpenTextTutorialWindowTask("tutorial.message.spawn_human", closesByTap: false),
            tasks.Point(FindTool, TutorialTasks.WaitToggleActiveTask(FindTool)));
    });

    ITutorialStepFactory DrawHumanClickTutorialStepFactory => Step("draw_human_click", () => human.Find() is not null ? Nothing
        : new Sequence(tasks.OpenWindowTask(), new Do(human.LookAtLand), tasks.TouchOnlyFree(map,
            tasks.Point(() => camera.IsMoving ? null : map, new WaitDrawClickCompleteActiveTask(map, human, camera),
                place: camera.FreeView)),
            tasks.BackWindowTask(), tasks.Watch(1)));

    ITutorialStepFactory IntroEnergyTutorialStepFactory => Step("intro_energy", () => MissingEnergy == 0 ? Nothing
        : new Sequence(new Do(human.LookAtHim), Tell("intro_energy")));

    ITutorialStepFactory PressOnEnergyTutorialStepFactory => Step("press_on_energy", () => MissingEnergy == 0 ? Nothing
        : new Sequence(new Do(() => human.GiveEnergy(MissingEnergy)), tasks.OpenWindowTask(),
            tasks.Point(human.FindBubble, TutorialTasks.WaitClickOnBubbleTask(human)), tasks.BackWindowTask(), tasks.Watch(TimeToRejoice)));

    ITutorialStepFactory IntroSlotMachineTutorialStepFactory =>
        Step("intro_slot_machine", () => HasSpun ? Nothing : Tell("intro_slot_machine"));
    ITutorialStepFactory OpenSlotMachineTutorialStepFactory =>
        Step("open_slot_machine", () => HasSpun ? Nothing : Press(() => menu.SlotMachineButton));

    // One spin for each set of tutorial reels, as long as there is energy. After a restart the next set comes, not the first
    ITutorialStepFactory PressSpinSlotTutorialStepFactory => Step("press_spin", () =>
    {
        if (!slots.IsShow) return Nothing;
        StepNode spin(EReelGroupType group) => new Sequence(new Do(() => machine.SetReelsType(group, true)),
            tasks.Point(() => slots.SpinButton, TutorialTasks.WaitReleaseTask(slots.SpinButton)), tasks.BackWindowTask(),
            tasks.Watch(SpinTime));
        int left = machine.Energy / Math.Max(1, machine.Bet.CurrentValue);
        var spins = reels.GetTutorialReels().Skip(Math.Max(0, Energy - left)).Take(left).Select(spin);
        // A short look is enough: SpinTime goes on for a second after the reels have stopped, so the win has already been seen
        return new Sequence([tasks.OpenWindowTask(), .. spins, new Do(() => machine.SetReelsType(EReelGroupType.Default, true)),
            tasks.Watch(TimeToSee)]);
    });

    // If the player has too few coins for a technology, the steps about technologies are left out
    ITutorialStepFactory IntroTechnologyTutorialStepFactory =>
        Step("intro_technology", () => CanLearn ? Tell("intro_technology") : Nothing);
    ITutorialStepFactory CloseSlotMachineTutorialStepFactory =>
        Step("close_slot_machine", () => slots.IsShow ? Press(() => slots.CloseButton, CloseLight) : Nothing);
    ITutorialStepFactory OpenTechnologyTutorialStepFactory =>
        Step("open_technology", () => CanLearn ? Press(() => menu.TechnologiesButton) : Nothing);
    ITutorialStepFactory PressOnTechnologyTutorialStepFactory =>
        Step("press_architecture_technology", () => technologies.IsShow ? Press(FindTechnology) : Nothing);

    ITutorialStepFactory PressBuyArchitectureTutorialStepFactory => Step("press_buy_architecture", () => !purchase.IsShow ? Nothing
        : new Sequence(tasks.PointAndClick(() => FindTechnology() is null ? null : purchase.BuyButton), tasks.Watch(TimeToRejoice)));

    ITutorialStepFactory CloseTechnologyTutorialStepFactory =>
        Step("close_technology", () => technologies.IsShow ? Press(() => technologies.CloseButton, CloseLight) : Nothing);

    // Now the human may work. Watch blocks touches for a moment, since a player who is tapping on the map would close the last page unread
    ITutorialStepFactory EndTutorialStepFactory => new TutorialStep("end", () => new Sequence(new Do(human.Release),
        TutorialTasks.WaitFor(() => tasks.IsOnlyMap && !menu.MenuView.MainPanelView.IsActive), Show("end"), tasks.Watch(TimeToSee),
        tasks.WaitTutorialViewClosedTask(), new Do(human.EnableEnergy)), tasks);

    static StepNode Nothing => new Do(static () => { });

    // Energy, coins and technologies are saved in one file. So they always tell how far the player was when the game ended, even if it was
    // killed. He gets energy only if he has none, no technology, and too few coins to learn one
    int MissingEnergy => HasWon || machine.Energy > 0 ? 0 : Energy;
    bool HasSpun => HasWon && machine.Energy == 0;
    bool HasWon => CanLearn || learning.GetLearnedTechnologies().Count > 0;

    // The tutorial only lets the player buy a technology that he can pay: otherwise a window about missing coins would open over it
    bool CanLearn => learning.GetTechnologyToLearn() is { } next && learning.GetTechnologySettings(next).Points <= balance.Coins.Value;

    ToolItemView? FindTool()
    {
        var tool = tools.ToolPooledCollection.FirstOrDefault(item => item.ToolType == EToolType.Human);
        // Another tab is open. Initialize opens the one with which each world begins, and the tool is on that
        if (tool is null) tools.HorizontalTabs.Initialize();
        return tool;
    }

    TechnologyItemView? FindTechnology()
    {
        if (!CanLearn) return null;
        var next = learning.GetTechnologyToLearn();
        return technologies.TechnologiesScrollView.Pages.SelectMany(page => page.TechnologyItemViewList)
            .FirstOrDefault(item => item.IsActive && item.Data.Type == next);
    }
}
