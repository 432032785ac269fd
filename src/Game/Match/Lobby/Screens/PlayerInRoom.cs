using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>A seat of the room, and who sits on it.</summary>
internal sealed class PlayerInRoom : Component
{
    private const int BadPing = 150, NormalPing = 70;

    private CareerRank careerRank = null!;
    private Component seatIcon = null!, masterIcon = null!;
    private Label playerNameText = null!, carClassText = null!, pingText = null!;

    public static PlayerInRoom Make()
    {
        var row = Row(18, (20, 0), name: "Seat").Height(72).On(Theme.Raised, Theme.CardRadius, 2);
        var made = row.Object.Add<PlayerInRoom>();
        row.Holds(
            made.careerRank = CareerRank.Make(48),
            made.seatIcon = Sign(Icon.Person, Theme.Caption, Theme.Disabled).Width(48),
            made.playerNameText = Text().With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)).Grow(),
            made.masterIcon = Sign(Icon.Flag, Theme.Normal, Theme.Gold),
            made.carClassText = Title(size: Theme.Caption, align: Align.Middle).Width(56),
            made.pingText = Text(size: Theme.Small, align: Align.End).Width(90));
        return made;
    }

    /// <param name="player">None for a free seat.</param>
    public void Show(RoomPlayer? player)
    {
        var properties = player?.Properties;
        careerRank.Object.Active = properties?.ContainsKey("careerMedal") == true;
        seatIcon.Object.Active = !careerRank.Object.Active;
        if (properties is not null)
        {
            var medals = Assets.Load<SpriteAtlas>("Career/CareerRank_Atlas");
            careerRank.SetRankSprite(medals?[$"Rank_{properties.Get<int>("careerMedal")}"], properties.Get<int>("careerLevel"));
        }
        // The name comes from the service: in his properties a player may call himself anything.
        playerNameText.Text = player is null ? RoomTexts.Of("freeSeat") : player.Name;
        playerNameText.Color = player is null ? Theme.Disabled : player.IsLocal ? Theme.Accent : Theme.Text;
        masterIcon.Object.Active = player?.IsMaster == true;
        carClassText.Text = player?.GetCarClass() ?? "";
        SetPing(player is null ? null : properties!.Get<int>("ping"));
        Object.Get<Image>()!.Color = player is null ? Theme.Raised.WithAlpha(0.35f) : Theme.Raised;
    }

    private void SetPing(int? ping)
    {
        pingText.Text = ping is null ? "" : $"{ping} {RoomTexts.Of("milliseconds")}";
        pingText.Color = ping switch
        {
            >= BadPing => Theme.Bad,
            >= NormalPing => Theme.Gold,
            _ => Theme.Good,
        };
    }
}
