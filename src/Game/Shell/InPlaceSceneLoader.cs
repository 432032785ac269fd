using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Rooms;

namespace Orvo.Game.Shell;

/// <summary>Goes from the garage to the roulette and back without the loading scene: the old scene stays until the new one is whole.</summary>
public static class InPlaceSceneLoader
{
    static InPlaceSceneLoader() => Loop.Restarted += static () => SourceSceneName = null;

    public static bool IsLoading => SourceSceneName is not null;

    /// <summary>The scene that is being left; none while nothing loads.</summary>
    public static string? SourceSceneName { get; private set; }

    /// <returns>Whether the scene has changed. Only one change runs at a time.</returns>
    public static async Task<bool> Load(string sceneName)
    {
        if (IsLoading) return false;
        SourceSceneName = Scenes.Active.Name;
        try
        {
            BankLoader.LoadBanks(sceneName);
            if (OrvoSettings.Instance.useCarsPool) Current<ICarsPreparation>.It?.ClearPool();
            if (!Scenes.Exists(sceneName))
            {
                Log.Error($"Scene '{sceneName}' failed to start loading.");
                return false;
            }
            var load = Scenes.LoadInBackground(sceneName, mayActivate: false);
            // A scene that is made waits at 0.9 until it may be shown.
            while (!load.HasFailed && (load.Progress < 0.9f || !BankLoader.AreLoaded(sceneName))) await Loop.NextFrame();
            await Activate(load);
            OrvoDatabase.Instance.UnloadUnusedSprites();
            return load.IsDone;
        }
        finally
        {
            SourceSceneName = null;
        }
    }

    // What other players send meanwhile waits until the new scene listens.
    private static async Task Activate(SceneLoad load)
    {
        var client = RoomClient.Current;
        var wasPaused = client.Paused;
        client.Paused = true;
        try
        {
            load.MayActivate = true;
            while (!load.IsDone && !load.HasFailed) await Loop.NextFrame();
        }
        finally
        {
            client.Paused = wasPaused;
        }
    }
}
