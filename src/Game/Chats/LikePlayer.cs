using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Chats;

/// <summary>The heart beside a player: holding it gathers likes for him, letting go gives them. One's own heart tells what is left to give.</summary>
internal sealed class LikePlayer : Component
{
    private const float SecondsToGrow = 0.3f;

    private static readonly Color Pink = Color.Hex("#FF4B7A");

    private PopularityManager likes = null!;
    private LikeStage stage = null!;
    private Label heart = null!;
    private RollingNumber number = null!;
    private Label given = null!;
    /// <summary>The likes that grow while the heart is held. None where nothing can be given: on one's own, too soon, or from an empty bank.</summary>
    private LikeCharge? charge;
    /// <summary>Infinite while nobody holds the heart.</summary>
    private double heldSince = double.PositiveInfinity;
    /// <summary>The heart is held by a key or a gamepad's button, and not by a finger or the mouse.</summary>
    private bool isByKey;

    public RoomPlayer Player { get; private set; } = null!;

    private static bool IsKeyHeld =>
        Devices.IsHeld(PadButton.South) || Devices.IsHeld(Key.Enter) || Devices.IsHeld(Key.KeypadEnter) || Devices.IsHeld(Key.Space);

    private bool IsHeld => heldSince < double.PositiveInfinity;

    public static LikePlayer Make(RoomPlayer player, PopularityManager likes, LikeStage stage)
    {
        var row = Row(6, (8, 0), Align.End, name: $"Like {player.Number}").Height(Theme.Touch);
        row.Object.Add<TouchArea>();
        var button = row.Object.Add<Button>().And<Button, NoFocusWhileTyping>();
        var made = row.Object.Add<LikePlayer>();
        (made.Player, made.likes, made.stage) = (player, likes, stage);
        button.Pressed.Bind(_ => made.ButtonLikeDown(byKey: false));
        button.Released.Bind(_ => made.ButtonLikeUp());
        // Keys and gamepads click when a press begins. A pointer clicks only when its press is over, so Pressed tells of its beginning.
        button.Clicked.Bind(_ =>
        {
            if (IsKeyHeld) made.ButtonLikeDown(byKey: true);
        });
        return made.Holds(
            // One over the other: there is little room beside long names.
            Column(-4, along: Align.Middle, across: Align.End).Holds(
                made.given = Text(size: Theme.Small, color: Pink, name: "Given"),
                made.number = Number(0, Theme.Small, Theme.Muted, Align.End)),
            made.heart = Sign(Icon.Heart, Theme.Caption));
    }

    /// <summary>This row's player was liked.</summary>
    public void CountUp()
    {
        Show();
        heart.Pulse(1.4f);
    }

    protected override void OnEnabled()
    {
        number.Jump(likes.ReceivedBy(Player.UserId));
        Show();
    }

    protected override void OnDisabled()
    {
        ButtonLikeUp();
        stage.Alive()?.Hide();
    }

    protected override void OnFrame()
    {
        if (!IsHeld) return;
        if (isByKey && !IsKeyHeld)
        {
            ButtonLikeUp();
            return;
        }
        if (charge is not null && Clock.Time - heldSince >= SecondsToGrow) charge.Advance(Clock.FrameTime);
        stage.Show(this, charge?.Likes ?? 0, TellBank());
    }

    private void ButtonLikeDown(bool byKey)
    {
        (heldSince, isByKey) = (Clock.Time, byKey);
        var bank = LikeBank.Now;
        charge = Player.IsLocal || likes.PauseFor(Player.UserId) > 0 || bank.Left < 1 ? null : new LikeCharge(bank.Speed, bank.Left);
        if (bank.Left < 1 && bank.UntilRefill == TimeSpan.Zero) bank.Load().ByItself("The bank of likes");
    }

    private void ButtonLikeUp()
    {
        if (!IsHeld) return;
        heldSince = double.PositiveInfinity;
        stage.LetGo(this, charge is { Likes: 0, IsBankEmpty: false } ? Say("holdLonger") : TellBank());
        if (charge is { Likes: > 0 } gathered) likes.Give(Player, gathered.Likes);
        charge = null;
        Show();
    }

    /// <summary>The player's likes that are left to give, or how long he has to wait before he can give any.</summary>
    private string TellBank()
    {
        var bank = LikeBank.Now;
        if (charge is { IsBankEmpty: false } || Player.IsLocal && bank.Left > 0) return $"{Say("bank")} {bank.Left - (charge?.Likes ?? 0)} / {bank.Capacity}";
        if (bank.Left > 0 && charge is null) return $"{Say("interval")} {TimeSpan.FromSeconds(likes.PauseFor(Player.UserId)):m\\:ss}";
        return bank.UntilRefill is { Ticks: > 0 } left ? $"{Say("bankEmpty")} {left:hh\\:mm\\:ss}" : Say("bankUpdate");
    }

    /// <summary>Shows how many likes this row's player has, and how many of his own he has given the player of this game.</summary>
    public void Show()
    {
        var liked = likes.GivenBy(Player.UserId);
        given.Object.Active = liked > 0;
        given.Text = $"+{liked}";
        heart.Color = Player.IsLocal ? Theme.Accent : likes.IsLiked(Player.UserId) ? Pink : Theme.Disabled;
        number.Value = likes.ReceivedBy(Player.UserId);
        number.Object.Active = number.Value > 0;
    }

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
