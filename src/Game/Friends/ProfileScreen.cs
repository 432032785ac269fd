using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Widgets;

namespace Orvo.Game.Friends;

/// <summary>The player's own profile in the garage, and those of others whom he has met.</summary>
[OnScreens(ScreenId.OwnProfile, ScreenId.LastProfile, ScreenId.Profile)]
public sealed class ProfileScreen : Component, IScreenPart
{
    private static string? last;

    private readonly ProfilePage page = ProfilePage.Make().Fill();

    /// <param name="visit">Brings the id of the player; without one, the last one comes back.</param>
    public void Open(ScreenVisit visit)
    {
        var id = visit.Screen == ScreenId.OwnProfile ? Identity.Now.Id : last = visit.Payload ?? last;
        page.Show(id ?? Identity.Now.Id ?? "");
    }

    protected override void OnWake()
    {
        this.Holds(page);
        Object.Add<ScreenGround>();
    }
}
