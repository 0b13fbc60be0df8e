/*
 * Registers the behaviour trees, the tasks they are built from, and the actions and services of
 * the AI.
 */
using Autofac;

namespace Tilewake.Ai;

public sealed class AiInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<BehaviourTreesDatabase>().UsingConstructor(typeof(Assets));
        // MissingTask is left out because the task library below gets its instances from
        // MissingTask.MakeAll.
        builder.RegisterAssemblyTypes(ThisAssembly).AssignableTo<AActionTask>().Where(type => type != typeof(MissingTask)).SingleInstance();
        builder.RegisterType<PlacementBuilder>();
        builder.Register(context => new TaskBuildersLibrary(MissingTask.MakeAll(context))).As<ITaskBuildersLibrary>().SingleInstance();
        builder.Single<BehaviourTreeFactory>();
        builder.AllOf<IAction>();
        builder.Single<ActionLibrary>();
        builder.Single<ActionInitializeService>();
        builder.Single<AttackHelpingService>();
    }
}
