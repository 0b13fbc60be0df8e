using Autofac;
using Tilewake.Ai;
using Tilewake.Living;
using Tilewake.SettlementBot;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Wiring;

/// <summary>All services of the simulation. A program that uses it must also bind the interfaces in the folder Outside.</summary>
public sealed class SimulationInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterModule<WorldInstaller>();
        builder.RegisterModule<LivingInstaller>();
        builder.RegisterModule<AiInstaller>();
        builder.RegisterModule<SettlementsInstaller>();
        builder.RegisterModule<SettlementBotInstaller>();
    }
}
