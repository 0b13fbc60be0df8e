/*
 * Registers the tutorial's windows, tasks and steps with Autofac, and declares the signals by
 * which TutorialTasks opens the message windows. The signals are declared while the container is
 * built, before anything resolved from it can fire them.
 */
using Autofac;
using Loom.Signals;
using Loom.Ui;
using Tilewake.Frame;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tutorial;

public sealed class TutorialInstaller(SignalBus signals) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        signals.Declare<SignalOpenTextTutorialWindow>().Declare<SignalOpenTutorialWindow>();

        builder.BindWindow<TutorialBackgroundWindow, TutorialBackgroundController, TutorialBackgroundView>();
        builder.BindWindow<TextTutorialWindow, TextTutorialController, TextTutorialView>();
        builder.BindWindow<TutorialWindow, TutorialController, TutorialView>();
        builder.Single<FingersView>().OnActivated(made => made.Context.Resolve<UiRoot>().Add(made.Instance));

        builder.Single<TutorialDao>();
        builder.Single<TutorialTasks>();
        builder.Single<TutorialCamera>();
        builder.Single<FirstHuman>();
        builder.Single<TutorialSteps>();
        // Built by hand, since the steps come from TutorialSteps.All and not from the container.
        // The order of that list becomes the Index of each step.
        builder.Register(
            c => new TutorialService(c.Resolve<IAppVersionService>(), c.Resolve<IDao<TutorialDto>>(), c.Resolve<TutorialSteps>().All))
            .As<ITutorialService>().SingleInstance();
    }
}
