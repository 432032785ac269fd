using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.People.Panels;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>A line of the clan's chat: what a member wrote, his emoji, or news of the clan. The first line of a day tells the day.</summary>
internal sealed class ClanMessageRow : Component
{
    private const float Widest = 900, EmojiSize = 112;

    private readonly Label day = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle, name: "Day");
    private readonly Label name = Text(size: Theme.Small, color: Theme.Accent, name: "Nickname").WithClanSigns();
    private readonly Label text = Text(name: "Said").Wrapped();
    private readonly Image emoji = Picture(null, EmojiSize, EmojiSize, "Emoji");
    private readonly Label news = Text(size: Theme.Small, align: Align.Middle, name: "News").Wrapped();
    private Flow side = null!;
    private Button bubble = null!;

    public ClanMessage Message { get; private set; } = null!;
    public Rect Bubble => bubble.RectOf();

    private static SocialServices Services => SocialServices.Now;

    public static ClanMessageRow Make(Action<ClanMessageRow> chosen)
    {
        var made = Column(8, name: "Message").Object.Add<ClanMessageRow>();
        made.text.Plain = made.news.Plain = true;
        made.text.RectOf().MaxWidth = made.news.RectOf().MaxWidth = Widest;
        return made.Holds(
            made.day,
            made.side = Row(0, name: "Side").Holds(
                made.bubble = CardButton(() => chosen(made), "Bubble", 2, (20, 12)).And<Button, NoFocusWhileTyping>()
                    .Holds(made.name, made.text, made.emoji, made.news)));
    }

    /// <param name="isFirstOfDay">The message before it was written on another day.</param>
    public void Show(ClanMessage message, bool isFirstOfDay)
    {
        Message = message;
        day.Object.Active = isFirstOfDay;
        if (isFirstOfDay) day.Text = message.CreatedDate.ToLocalTime().ToString("d MMMM", LocalizationService.Instance.Culture);
        var said = message as UserChatMessage;
        var isNews = message is ChatSystemMessage;
        side.Along = isNews ? Align.Middle : message.IsLocal ? Align.End : Align.Start;
        bubble.ShowsState = said is { IsLocal: false };
        (text.Object.Active, emoji.Object.Active, news.Object.Active) = (said is not null, message is SmileChatMessage, isNews);
        name.Object.Active = !message.IsLocal && !isNews;
        if (name.Object.Active) name.Text = NameOf(message.SenderId);
        text.Text = said?.Text ?? "";
        if (message is SmileChatMessage smile) emoji.Sprite = Assets.LoadIfAny<Sprite>(Emojis.PictureOf(smile.SmileId));
        var back = bubble.Object.Get<Image>()!;
        back.Color = message.IsLocal ? Color.Lerp(Theme.Raised, Theme.Accent, 0.22f) : Theme.Raised;
        if (message is not ChatSystemMessage told) return;
        back.Color = Color.Lerp(Theme.Panel, news.Color = ClanChatNews.ColorOf(told.Type), 0.12f);
        news.Text = ClanChatNews.Write(told.Type, told.Payload);
    }

    // Writers who have left the clan are shown by name too, without the mark of a role.
    private static string NameOf(string id)
    {
        var called = Services.Profile.TryGetProfile(id, out var profile) ? profile.Called : id;
        return Services.Clan.UserClan.CurrentValue?.GetMember(id) is { } member ? ClanViewConfig.GetNameWithRole(called, member.Role.Value) : RichText.Escape(called);
    }
}

/// <summary>What the player can do about what somebody has written.</summary>
internal sealed class ClanMessagePanel : BesidePanel
{
    private UserChatMessage message = null!;

    public static ClanMessagePanel Make() => Make<ClanMessagePanel>(420, static made =>
    [
        Choice(Icon.Person, "openProfile", () => made.Do(static message => UiController.instance?.SwitchScreen(ScreenId.Profile, message.SenderId))),
        Choice(Icon.Copy, "copyMessage", () => made.Do(static message => message.Text.CopyToClipboard())),
        Choice(Icon.Warning, "reportMessage", () => made.Do(static message => Report(message.SenderId).ByItself("A report"))),
    ]);

    public void Open(ClanMessageRow row)
    {
        if (row.Message is not UserChatMessage { IsLocal: false } said) return;
        message = said;
        OpenAt(row.Bubble);
    }

    private void Do(Action<UserChatMessage> deed)
    {
        Close();
        deed(message);
    }

    private static async Task Report(string player)
    {
        if (await ServerApi.User.ReportPlayer(player, ReportReason.Bullying).Told()) AnimationManager.instance?.ShowPopUpMessage(ClanLabels.Say("reportSended"));
    }
}
