/*
 * Registers the tasks of the behaviour trees, the actions and the services of the AI with the
 * Autofac container.
 */
using Autofac;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Ai;

public sealed class AiInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // UsingConstructor makes Autofac take the constructor whose only parameter is IAssets,
        // whatever others it could fill.
        builder.Single<BehaviourTreesDatabase>().UsingConstructor(typeof(IAssets));
        builder.AllOf<AActionTask>();
        builder.Single<TaskBuildersLibrary>();
        builder.Single<BehaviourTreeFactory>();
        builder.AllOf<IAction>();
        builder.Single<ActionLibrary>();
        builder.Single<ActionInitializeService>();
        builder.Single<AttackHelpingService>();
        builder.Single<ObjectRectService>();
        builder.Single<WeightHelpingService>();
    }
}
