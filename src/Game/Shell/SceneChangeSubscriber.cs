using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Shell;

/// <summary>Whoever comes back to his garage finds his clan as it is now, and perhaps an offer. At the first time everything is fresh.</summary>
public sealed class SceneChangeSubscriber : MonoSingleton<SceneChangeSubscriber>
{
    private bool isFirstEntry = true;

    protected override void OnEnabled() => Scenes.Loaded += OnSceneChanged;
    protected override void OnDisabled() => Scenes.Loaded -= OnSceneChanged;

    // While the roulette is open its scene is the garage.
    private void OnSceneChanged(Scene scene)
    {
        if (scene.Name != OrvoSettings.Instance.GarageSceneName) return;
        if (!isFirstEntry) SocialConnection.Instance.Refresh().ByItself();
        Current<IMembershipBanner>.It?.ShowBanner(isFirstEntry);
        isFirstEntry = false;
    }
}
