using Loom.Trees.Steps;
using Loom.Ui;

namespace Tilewake.Tutorial;

sealed class TutorialStep(string name, Func<StepNode> build, TutorialTasks tasks) : ITutorialStepFactory
{
    public int Index { get; set; }
    public string Name => name;

    public IBehaviourTree Create(TutorialEntity step) => new StepTree(new Sequence(build(), tasks.Back(), new Do(() => step.isCompleted = true)));
}

/// <summary>The tour that each new player takes: what he sees, what he has to press, and in which order.</summary>
public sealed class TutorialSteps(TutorialTasks tasks, Skin skin, ToolPanelView tools, DrawView map, GameContext game, ICameraService camera, ISceneCamera sceneCamera, IMapEntityHolder tiles,
    IAllowForMovingService moving)
{
    public IEnumerable<ITutorialStepFactory> All =>
    [
        Step("hello", () => Show("hello")),
        Step("choose_human_tool", ChooseHumanTool),
        Step("draw_human_click", DrawHuman),
        Step("end", () => Show("end")),
    ];

    TutorialStep Step(string name, Func<StepNode> build) => new(name, build, tasks);

    StepNode Show(string name) => new Sequence(tasks.OpenBackground(), tasks.OpenPicture("tutorial.message." + name, skin["tutorial/" + name]), tasks.WaitTap());

    StepNode ChooseHumanTool()
    {
        ToolItemView? item() => tools.ToolPooledCollection.FirstOrDefault(i => i.ToolType == EToolType.Human);
        return new Sequence(tasks.OpenBackground(), tasks.OpenText("tutorial.message.spawn_human", closesByTap: false),
            tasks.Point(item, new Do(() => item() is { IsOn: true } ? ETaskStatus.Success : ETaskStatus.Continue)));
    }

    StepNode DrawHuman() => new Sequence(new Do(LookAtLand), tasks.OpenBackground(), tasks.Point(() => map, new WaitDrawClickCompleteTask(map, game, camera)), tasks.Back(), tasks.Watch(1));

    // The hand points at the middle of the screen: nobody is to be told to put a human into the sea
    void LookAtLand()
    {
        var here = sceneCamera.Position;
        if (moving.CanMove(EObjectType.Human, here.ToVector2Short())) return;
        var land = tiles.Entities.Where(tile => moving.CanMove(EObjectType.Human, tile)).MinBy(tile => Vector2.DistanceSquared(tile.tilePosition, here));
        if (!land.IsEmpty) sceneCamera.Position = land.tilePosition;
    }
}
