using Autofac;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets;

/// <summary>What screens ask their scene for that are shown in the garage and in matches; here, the garage's way.</summary>
public class GarageUiInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(static _ => Overlays).As<IAnimationService>().SingleInstance().ExternallyOwned();
        builder.RegisterInstance(MessageBroker.Default).ExternallyOwned();
    }

    // They may be asked for before the scene is shown.
    private static AnimationManager Overlays => AnimationManager.instance ?? Scenes.First<AnimationManager>(hidden: true)
        ?? throw new InvalidOperationException("The garage has no overlays.");
}

/// <summary>The same in a match.</summary>
/// <param name="loading">The sign to wait.</param>
public class GameUiInstaller(SceneObject loading) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(_ => new GameAnimationServiceAdapter(loading)).As<IAnimationService>().SingleInstance();
        builder.RegisterInstance(MessageBroker.Default).ExternallyOwned();
    }
}

/// <summary>Matches tell nothing over the road; what screens have to say stands in the log.</summary>
public class GameAnimationServiceAdapter(SceneObject loading) : IAnimationService
{
    public void ShowLoadingBar(bool active) => loading.Active = active;
    public void ShowPopUpMessage(string text, float duration) => Log.Info($"Received message: {text}");
}
