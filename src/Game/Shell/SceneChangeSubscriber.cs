using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Shell;

/// <summary>Reads the player's clan anew when he comes back to the garage, and may show him an offer. At his first visit the clan was just loaded.</summary>
public sealed class SceneChangeSubscriber : MonoSingleton<SceneChangeSubscriber>
{
    private bool isFirstEntry = true;

    protected override void OnEnabled() => Scenes.Loaded += OnSceneChanged;
    protected override void OnDisabled() => Scenes.Loaded -= OnSceneChanged;

    // The hall of the roulettes counts as the garage here: while the player is there, GarageSceneName is the name of that scene.
    private void OnSceneChanged(Scene scene)
    {
        if (scene.Name != OrvoSettings.Instance.GarageSceneName) return;
        if (!isFirstEntry) SocialConnection.Instance.Refresh().ByItself();
        Current<IMembershipBanner>.It?.ShowBanner(isFirstEntry);
        isFirstEntry = false;
    }
}
