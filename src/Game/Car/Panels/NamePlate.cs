/*
 * Shows a player's name with a rank badge and, for a RoomPlayer, the clan tag and the owner's
 * star. Make builds the plate and has to come first; Show then fills it and can be called again
 * for new data. While enabled, the plate is listed in NameCrowd, which has it measured on the
 * screen in each frame and fades it through its Group when a nearer one covers it.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>A player's name as it hangs over his car or his head, with his standing and his clan.</summary>
public sealed class NamePlate : Component
{
    /// <summary>
    /// Popularity 0 to 9 gives Frame1, 10 to 19 gives Frame2, and from 40 on it stays at Frame5.
    /// </summary>
    private const int LevelsOfFrame = 10, Frames = 5;

    private Rect row = null!;
    private Image frameImage = null!;
    private CareerRank rankImage = null!;
    private Label nickNameText = null!;
    private PlayerClanTagView clanTag = null!;
    private Label _roleStar = null!;
    /// <summary>
    /// What ResetTextColor goes back to: the label's own colour at first, the club's once a premium
    /// player is shown.
    /// </summary>
    private Color _defaultTextColor;

    /// <summary>
    /// NameCrowd owns its alpha and moves it in each frame, so a value set elsewhere would not
    /// last.
    /// </summary>
    internal Group Group { get; private set; } = null!;

    /// <summary>Metres ahead of the camera.</summary>
    internal float Away { get; private set; }
    /// <summary>Its bottom left corner on the screen, in pixels.</summary>
    internal Vector2 Low { get; private set; }
    /// <summary>Its top right corner on the screen, in pixels.</summary>
    internal Vector2 High { get; private set; }

    /// <summary>
    /// Leaves the default as it is, so the colour holds only until ResetTextColor or the next Show.
    /// </summary>
    public Color TextColor { set => nickNameText.Color = value; }

    /// <summary>"Frame1" to "Frame5": a new one every ten levels of popularity.</summary>
    internal static string FrameFor(int popularity) => $"Frame{Math.Clamp(popularity / LevelsOfFrame + 1, 1, Frames)}";

    public static NamePlate Make()
    {
        var made = New<NamePlate>("plate").Pin(Place.Middle);
        made.Group = made.Object.Add<Group>(static group => group.CatchesTouches = false);
        var row = Row(16, new Edges(14, 8, 26, 8)).On(Theme.Ink.WithAlpha(0.62f), 14).Pin(Place.Middle);
        made.row = row.Object.Get<Rect>()!;
        made.Holds(row.Holds(
            Area(92, 92, "badge").Size(92, 92).Holds(
                made.frameImage = Picture(null, name: "frame").Fill(),
                made.rankImage = CareerRank.Make(64).Pin(Place.Middle)),
            Column(-4, across: Align.Start, name: "who").Holds(
                Row(8, name: "clan").Holds(
                    made._roleStar = Sign(Icon.Star, 26, Theme.Gold, "owner"),
                    made.clanTag = PlayerClanTagView.Make(32)),
                made.nickNameText = Title("", 56, name: "name").With(static label => label.Plain = true).Shadowed())));
        made._defaultTextColor = made.nickNameText.Color;
        return made;
    }

    public void ResetTextColor() => TextColor = _defaultTextColor;

    public void Show(RoomPlayer player)
    {
        // Must be set before the other Show is called, since that one applies the default colour.
        if (player.GetPropertyOfType<bool>("premium")) _defaultTextColor = OrvoSettings.Instance.clubMembershipNickColor;
        Show(player.Name, player.GetPropertyOfType<int>("popularityLv"), player.GetPropertyOfType<int>("careerMedal"),
            player.GetPropertyOfType<int>("careerLevel"));
        // Comes after the other Show, which hides tag and star; done earlier, this would be
        // undone. An empty tag keeps the clan's view hidden.
        var tag = player.GetClanTag();
        clanTag.SetActive(tag.Length > 0);
        clanTag.SetTagText(tag);
        _roleStar.Object.Active = player.GetPropertyOfType<bool>("isClanOwner");
    }

    /// <summary>
    /// Used alone, it gives a plate without clan or star. If the atlas is not there, the name still
    /// appears and the badge gets null sprites.
    /// </summary>
    public void Show(string name, int popularity, int careerMedal, int careerLevel)
    {
        var atlas = Assets.Load<SpriteAtlas>("Career/CareerRank_Atlas");
        nickNameText.Text = name;
        ResetTextColor();
        frameImage.Sprite = atlas?[FrameFor(popularity)];
        rankImage.SetRankSprite(atlas?[$"Rank_{careerMedal}"], careerLevel, isAnimated: true);
        clanTag.SetActive(false);
        _roleStar.Object.Active = false;
    }

    internal void Measure(Camera camera)
    {
        // Measures the row and its background, not the whole plate. Two opposite corners go from
        // local space through the world to the screen, where Z is the distance ahead. The smaller
        // Z counts, so a plate with one of these corners behind the camera is taken as behind it.
        var (left, bottom, width, height) = row.Local;
        var (low, high) = (camera.ToScreen(row.Transform.PointToWorld(new Vector3(left, bottom, 0))),
            camera.ToScreen(row.Transform.PointToWorld(new Vector3(left + width, bottom + height, 0))));
        (Low, High, Away) = (new Vector2(low.X, low.Y), new Vector2(high.X, high.Y), Math.Min(low.Z, high.Z));
    }

    /// <summary>
    /// Listed only while enabled, so a hidden plate does not make others fade.
    /// </summary>
    protected override void OnEnabled() => NameCrowd.Add(this);
    protected override void OnDisabled() => NameCrowd.Remove(this);
    protected override void OnViewFrame() => NameCrowd.Arrange();
}
