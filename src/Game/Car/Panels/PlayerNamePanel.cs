using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>Who drives: name, career and popularity, clan.</summary>
public sealed class PlayerNamePanel : CarUIPanel
{
    private const int LevelsOfFrame = 10, Frames = 5;

    private Image frameImage = null!;
    private CareerRank rankImage = null!;
    private Label nickNameText = null!;
    private Group canvasGroup = null!;
    private PlayerClanTagView clanTag = null!;
    private Label _roleStar = null!;
    private Color _defaultTextColor;

    /// <summary>"Frame1" to "Frame5": a new one every ten levels of popularity.</summary>
    internal static string FrameFor(int popularity) => $"Frame{Math.Clamp(popularity / LevelsOfFrame + 1, 1, Frames)}";

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        canvasGroup.Alpha = 0;
        if (lerpCar.Bot is { } bot) Show(bot.Name, bot.PopularityLv, bot.CareerMedalLevel, bot.CareerLevel);
        else if (lerpCar.Owner is { } player) Show(player);
        HangOn(CarUI.TopCanvas);
        Transform.ToLast();
        CarUI.SetTopCanvasAlpha(Store.Main.GetFloat(SettingKeys.NameVisibility, 1));
    }

    public void SetTextColor(Color color) => nickNameText.Color = color;

    public void ResetTextColor() => SetTextColor(_defaultTextColor);

    // A car that is still being put together has no name yet.
    protected override void OnFrame()
    {
        if (canvasGroup.Alpha == 0 && CarUI.OwnerCar is { IsInitialized: true }) canvasGroup.Alpha = 1;
    }

    internal static void Build(PlayerNamePanel made)
    {
        made.canvasGroup = made.Object.Add<Group>();
        made.Holds(Row(16, new Edges(14, 8, 26, 8), name: "plate").On(Theme.Ink.WithAlpha(0.62f), 14).Pin(Place.Middle).Holds(
            Area(92, 92, "badge").Size(92, 92).Holds(
                made.frameImage = Picture(null, name: "frame").Fill(),
                made.rankImage = CareerRank.Make(64).Pin(Place.Middle)),
            Column(-4, across: Align.Start, name: "who").Holds(
                Row(8, name: "clan").Holds(
                    made._roleStar = Sign(Icon.Star, 26, Theme.Gold, "owner"),
                    made.clanTag = PlayerClanTagView.Make(32)),
                made.nickNameText = Title("", 56, name: "name").With(static label => label.Plain = true).Shadowed())));
        made.Size(900, 120);
        made._defaultTextColor = made.nickNameText.Color;
    }

    private void Show(RoomPlayer player)
    {
        if (player.GetPropertyOfType<bool>("premium")) _defaultTextColor = OrvoSettings.Instance.clubMembershipNickColor;
        Show(player.Name, player.GetPropertyOfType<int>("popularityLv"), player.GetPropertyOfType<int>("careerMedal"),
            player.GetPropertyOfType<int>("careerLevel"));
        if (Current<IClanRivals>.It?.IsEnemy(player) == true) SetTextColor(new Color(1, 0, 0));
        var tag = player.GetPropertyOfType<string>("ClanTag") ?? "";
        clanTag.SetActive(tag.Length > 0);
        clanTag.SetTagText(tag);
        _roleStar.Object.Active = player.GetPropertyOfType<bool>("isClanOwner");
    }

    private void Show(string name, int popularity, int medal, int level)
    {
        var atlas = Assets.Load<SpriteAtlas>("Career/CareerRank_Atlas");
        nickNameText.Text = name;
        ResetTextColor();
        frameImage.Sprite = atlas?[FrameFor(popularity)];
        rankImage.SetRankSprite(atlas?[$"Rank_{medal}"], level, isAnimated: true);
        clanTag.SetActive(false);
        _roleStar.Object.Active = false;
    }
}
