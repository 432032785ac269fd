namespace Orvo.Game.Base;

/// <summary>A component of which there is only one: the shown one of the loaded scenes, or a new one that outlives them.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    private static T? s_Instance;

    /// <summary>The one component, which is made on first use. Never null.</summary>
    public static T Instance
    {
        get
        {
            if (s_Instance.Alive() is { } known) return known;
            if (Scenes.First<T>().Alive() is { } found) return s_Instance = found;
            var holder = new SceneObject(typeof(T).Name);
            holder.Survive();
            return s_Instance = holder.Add<T>();
        }
    }

    /// <summary>Whether there is one now; asking makes none.</summary>
    public static bool IsLive => s_Instance.Alive() is not null;

    protected override void OnWake() => _ = Instance;

    protected override void OnDestroyed() => s_Instance = null;
}
