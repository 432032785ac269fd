using Orvo.Game.Base;
using Orvo.Game.Data;
using R3;

namespace Orvo.Game.Widgets;

/// <summary>
/// Shows something that others change. It says what it follows; when any of that changes it is drawn again, once a frame and only while it is seen.
/// It is also drawn again when the player changes between kilometres and miles.
/// <code>
/// public void Show(Clan shown)
/// {
///     clan = shown;
///     Forget();
///     Follow(clan.Level);
///     Follow(clan.Members);
/// }
/// </code>
/// </summary>
public abstract class LiveView : Component
{
    private readonly List<IDisposable> following = [];
    private bool isStale = true, isInMiles;

    /// <summary>A view that ends stops following, even if it was never shown.</summary>
    protected LiveView() => Destroyed.Register(Forget);

    /// <summary>Draws at the end of the frame.</summary>
    public void Refresh() => isStale = true;

    protected void Follow<T>(Observable<T> value)
    {
        following.Add(value.Subscribe(_ => isStale = true));
        isStale = true;
    }

    protected void Follow<T>(IReadOnlyReactiveCollection<T> list)
    {
        Follow(list.ObserveCountChanged());
        Follow(list.ObserveReplace());
    }

    /// <summary>Stops following, so that the view can be given something else to show.</summary>
    protected void Forget()
    {
        foreach (var old in following) old.Dispose();
        following.Clear();
        isStale = true;
    }

    protected abstract void Draw();

    protected override void OnLateFrame()
    {
        if (!isStale && isInMiles == GameRun.ImperialUnits) return;
        (isStale, isInMiles) = (false, GameRun.ImperialUnits);
        Draw();
    }
}
