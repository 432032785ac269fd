using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Chats;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Match.Skills;
using Orvo.Game.People.Panels;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Society.Clans;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>The screen of a match in each of its states.</summary>
internal static class MatchSamples
{
    private static readonly string[] Names =
        ["Raven_09", "Илья Громов", "comet", "a very long nickname indeed", "Slick", "NomadTurbo", "Lynx", "<b>tags</b>"];

    [Sample("Match.Race")]
    private static Component Race() => Shown(static hud =>
    {
        hud.ShowPlace(1, 6);
        ShowInfo(hud, "1:23", "64%");
        hud.infoLabels[2].SetActive(true);
        hud.ShowLap(2, 3);
        hud.NotificationPanel.ShowNotification("Nitro is full", 60);
        hud.PopUp(new Message { nickname = Names[1], text = "Увидимся на финише, а потом ещё раз вокруг каньона, если ни у кого не кончится бензин" });
    });

    [Sample("Match.Drift")]
    private static Component Drift() => Shown(static hud =>
    {
        hud.ShowPlace(0, 4);
        ShowInfo(hud, "2:10", "31%");
        hud.DriftPanelChallenge.SetActive(true);
        hud.DriftPanelChallenge.UpdateValues(12840, 3, 0.7f);
    });

    [Sample("Match.Roam")]
    private static Component Roam() => Shown(static hud =>
    {
        hud.InfoMoney.Active = true;
        hud.ShowSilver(12500);
        hud.NotificationPanel.ShowCurrencyNotification(Currency.SL, 1250);
        hud.ShowDriftGain(12840);
    });

    [Sample("Match.Overheat")]
    private static Component Overheat() => Shown(static hud =>
    {
        hud.ShowPlace(1, 6);
        ShowInfo(hud, "1:23", "64%");
        ((ICarHud)hud).ShowOverheat();
    });

    [Sample("Match.Hint")]
    private static Component Hint() => Shown(static hud =>
    {
        hud.ShowPlace(2, 4);
        ShowInfo(hud, "4:31");
        hud.ShowHint("CrownFalse");
    });

    [Sample("Match.Teams")]
    private static Component Teams() => Shown(static hud =>
    {
        hud.ShowPlace(2, 4);
        ShowInfo(hud, "4:31");
        hud.ShowTeams(7, 12);
    });

    [Sample("Match.Trick")]
    private static Component Trick() => Shown(static hud =>
    {
        var car = hud.Object.Add<DriveSkillsHandler>(static car => (car.CurrentSkillPoints, car.CurrentProgressFill, car.isDone) = ("1240", 0.8f, true));
        hud.DriftPanelSkills.Follow(car, Icon.Road);
    });

    [Sample("Match.Chat")]
    private static Component Chat() => Shown(static hud =>
    {
        var chat = ChatController.Instance!;
        for (var i = 0; i < Names.Length; i++)
            chat.MainChannel.Messages.Add(new Message
            {
                nickname = Names[i],
                playfabID = i % 3 == 2 ? Identity.Now.Id ?? "" : Names[i],
                isPlayerPremium = i == 3,
                visibility = i != 4,
                text = i % 2 == 0 ? "SEE YOU AT THE FINISH" : "УВИДИМСЯ НА ФИНИШЕ, А ПОТОМ ЕЩЁ РАЗ ВОКРУГ КАНЬОНА, ЕСЛИ НИ У КОГО НЕ КОНЧИТСЯ БЕНЗИН",
            });
        hud.OpenChat();
    });

    [Sample("Chat.Emojis")]
    private static Component Emojis()
    {
        Social.Now.Popularity = [new PopularityLevel { id = "8", allEmojis = [.. Enumerable.Range(5, 9)] }];
        return EmojiGaragePanel.Make().Pin(Place.Middle).Hidden(false);
    }

    [Sample("Match.WrongWay")]
    private static Component WrongWay() => Shown(static hud => hud.WarnOfWay(5));

    [Sample("Match.Countdown")]
    private static Component Countdown() => Shown(static hud => hud.ShowTimer(3));

    [Sample("Match.Go")]
    private static Component Go() => Shown(static hud => hud.ShowTimer(0));

    [Sample("Match.Disconnected")]
    private static Component Disconnected() => Shown(static hud => hud.ShowDisconnected("lostConnection", helpsItself: true));

    [Sample("Match.Waiting")]
    private static Component Waiting() => Shown(static hud => hud.OnWaitingFinishUI());

    [Sample("Match.Watching")]
    private static Component Watching() => Shown(static hud =>
    {
        hud.finishUI.Active = false;
        hud.OfferTalk(true);
        hud.OnWaitingFinishUI("ghostIsOut");
        hud.finishChatTimer.SetText("1:52");
        hud.ShowWatched(Names[0]);
    });

    [Sample("Match.Results")]
    private static Component Results() => Shown(static hud => Finish(hud, 1, medal: Medal.Gold));

    [Sample("Match.Offer")]
    private static Component Offer() => Shown(static hud =>
    {
        Current<IAdverts>.It = ADS_Manager.Instance;
        hud.OfferTalk(true);
        Finish(hud, 2, medal: Medal.Bronze);
    });

    [Sample("Match.Reports")]
    private static Component Reports() => Shown(static hud =>
    {
        hud.reportSystemManager.Object.Active = true;
        foreach (var name in Names[..4]) hud.reportSystemManager.Add(name, name, isNew: name.Length < 8);
        Scenes.First<PlayerReportLabel>()!.Object.Get<Button>()!.Click();
    });

    [Sample("Match.ResultsWithoutMedal")]
    private static Component ResultsWithoutMedal() => Shown(static hud => Finish(hud, 6, medal: Medal.None));

    [Sample("Match.ClanRoom")]
    private static Component ClanRoom()
    {
        SocialServices.Now.Pretend(new() { ClanConstraints = ClanConstraints.Default, ClanEntity = new() { Name = new("Midnight.Club", "MNC") } });
        return Area(name: "Garage").Fill().Holds(New<CreateRoomScreenView>("Clan room").Fill(24, 104, 24, 24));
    }

    private static void ShowInfo(UIObject hud, params string[] texts)
    {
        for (var i = 0; i < texts.Length; i++)
        {
            hud.infoLabels[i].SetActive(true);
            hud.infoLabels[i].SetText(texts[i]);
        }
    }

    /// <summary>The results, with the player at a place that counts from 0.</summary>
    internal static void Finish(UIObject hud, int place, Medal medal)
    {
        for (var i = 0; i < Names.Length; i++)
        {
            var row = hud.AddRow();
            row.UpdateInfo(myLinePlayer: i == place, connected: i != 4, Medal.AtPlace(i), Names[i], take: "",
                UIObject.NiceTime(83.4f + 2.7f * i, decimals: true), isPremium: i == 2);
            row.UpdatePozition($"{i + 1}");
        }
        hud.ShowMedal(medal, medal == Medal.None ? "" : "Medal time: 1:30");
        hud.ShowOutcome(place, value: 86.1f, record: 84.9f);
        hud.AddAward("rewardForPlace", 7500, Currency.SL);
        hud.AddAward("tookSilver", 1000, Currency.SL);
        hud.AddAward("rewardForPlace", 5, Currency.CP);
        hud.AddAward("rewardForPlace", 7, Currency.EP);
        hud.StartTableFinishPanel();
    }

    /// <summary>A match's screen over the picture of a road.</summary>
    /// <param name="state">Brings the screen into the state to look at.</param>
    internal static Component Shown(Action<UIObject> state) => Area(name: "Match").Fill().Holds(
        Assets.Load<Sprite>("PlacePictures/Desert") is { } road ? Picture(road).Fill().With(static back => back.KeepsShape = false) : null,
        UIObject.Make().And<UIObject, ChatController>().And<UIObject, Once>(once => once.Does = _ => state(once.Object.Get<UIObject>()!)));
}
