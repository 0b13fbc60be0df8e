using Autofac;

namespace Tilewake.Ai;

public sealed class AiInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<BehaviourTreesDatabase>();
        builder.Single<BehaviourTreeFactory>();
        builder.AllOf<ITaskGroup>();
        builder.Single<BrainActions>();
        builder.Single<ActionLibrary>();
        builder.Single<ActionInitializeService>();
        builder.Single<AttackHelpingService>();
    }
}
