using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>The window in which the player reports others of the room. The chat reports the senders of messages through it.</summary>
public sealed class ReportSystemManager : Component
{
    private readonly List<PlayerReportLabel> _playerReportLabels = [];
    private Component _playerReportLabelsParent = null!, nobody = null!;
    private ReportSystemLocalData? _localData;

    private static ReportSystemData Rules => OrvoSettings.Instance.reportSystemData;

    private ReportSystemLocalData LocalData =>
        _localData ??= Store.Main.Get<ReportSystemLocalData>(ReportSystemLocalData.Key) ?? new ReportSystemLocalData();

    /// <summary>Asks whether the player is sure, sends the report, and shows the result.</summary>
    public async Task ReportPlayer(string nickname, string playfabId, ReportReason reason)
    {
        if (WhyNot(playfabId, reason) is { } refusal) Tell(refusal);
        else if (await Agrees(nickname, reason)) Tell(await Send(playfabId, reason) ?? Say("reportSended"));
    }

    /// <summary>
    /// Reports the sender of a message, without a word about the result. True when the player agreed, or had reported him before: the chat then hides
    /// the message.
    /// </summary>
    public async Task<bool> ReportPlayerMessage(string nickname, string playfabId)
    {
        if (LocalData.Knows(playfabId, ReportReason.Bullying)) return true;
        var agreed = await Agrees(nickname, ReportReason.Bullying);
        if (agreed && WhyNot(playfabId, ReportReason.Bullying) is null) Send(playfabId, ReportReason.Bullying).ByItself();
        return agreed;
    }

    /// <summary>One row is picked at a time.</summary>
    public void ChangePlayerReportLabelState(PlayerReportLabel picked)
    {
        foreach (var label in _playerReportLabels) label.ChangeState(label == picked);
    }

    /// <summary>Adds a player who can be reported.</summary>
    /// <param name="isNew">Only new accounts can be reported for cheating.</param>
    public void Add(string nickname, string playfabId, bool isNew)
    {
        var label = PlayerReportLabel.Make(this, nickname, playfabId, isNew);
        _playerReportLabels.Add(label);
        _playerReportLabelsParent.Holds(label);
        nobody.Object.Active = false;
    }

    internal static ReportSystemManager Make()
    {
        var made = New<ReportSystemManager>("Reports").Fill().Hidden().LiesOverRoad(leavesScreen: true);
        return made.Holds(Window(Say("reportPlayers"), () => made.Object.Active = false, 1000,
            made.nobody = Text(color: Theme.Muted).Says("nobodyToReport"),
            made._playerReportLabelsParent = Column(10, name: "Players")));
    }

    protected override void OnEnabled()
    {
        foreach (var label in _playerReportLabels) label.Object.Destroy();
        _playerReportLabels.Clear();
        nobody.Object.Active = true;
        foreach (var player in RoomClient.Current.Room?.Players ?? [])
            if (!player.IsLocal) Add(player.Name, player.UserId, player.Properties.Get("daysSC", 0) < PlayerReportLabel.DaysOfNewcomers);
    }

    private string? WhyNot(string playfabId, ReportReason reason)
    {
        var level = ReportSystemLocalData.LevelFor(reason, Rules);
        return Passes.Now.CareerLevel < level ? string.Format(Say("carCareerLock"), level)
            : LocalData.IsLimitReached(DateTime.UtcNow, Rules) ? Say("reportLimitReached")
            : LocalData.Knows(playfabId, reason) ? Say("playerAlreadyReported")
            : null;
    }

    // The whole screen asks, as this window may close before the player answers.
    private static Task<bool> Agrees(string nickname, ReportReason reason) => Deal.Agrees(UIObject.instance!,
        $"{Say("reportQuestion")} {RichText.Escape(nickname)}?\n{Say("banReason")} {Say(reason.ToString())}\n\n{Say("wrongBanInfo")}");

    /// <returns>What went wrong, in words; none when the report counts.</returns>
    private async Task<string?> Send(string playfabId, ReportReason reason)
    {
        var reply = await ServerApi.User.ReportPlayer(playfabId, reason);
        if (!reply.Success) return reply.Declined ? reply.Message : Say("reportFailed");
        LocalData.Add(playfabId, reason);
        Store.Main.Set(ReportSystemLocalData.Key, LocalData);
        return null;
    }

    // Shown over this window, which stays open.
    private static void Tell(string text) => AnimationManager.instance?.ShowPopUpMessage(text);
    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
