using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>Messages, dialogs and the screens around the start, with sample data.</summary>
internal static class FoundationSamples
{
    [Sample("Foundation.Message")]
    private static Component Message() =>
        Overlays(static overlays => overlays.ShowPopUpMessage("The room is full. Try another one, or wait for a place.", duration: 1000));

    [Sample("Foundation.Loading")]
    private static Component Loading() => Overlays(static overlays => overlays.ShowLoadingBar(true, null, showCancelButton: true));

    [Sample("Foundation.Note")]
    private static Component Note() => Overlays(static overlays =>
    {
        Social.Now.Notifications.Push(new Notification(LocalizationService.Instance.GetTextByKey("goToTaskTip"), null));
        overlays.ShowNotificationsFromStack();
    });

    /// <summary>Texts of all kinds, to be read in every language.</summary>
    [Sample("Foundation.Language")]
    private static Component Language() => Row(40, 60, across: Align.Start).OnPanel().Pin(Place.Middle).Holds(
        Column(24).Width(360).Holds(
            Row().Holds(Sign(Icon.Globe, Theme.Caption, Theme.Accent), Languages().Grow()),
            Button("").Says("cancel"),
            MainButton("").Says("updateLogGo")),
        Column(20).Width(900).Holds(
            Title().Says("updateLogTitle0"),
            Text(size: Theme.Caption).Wrapped().Says("updateLogText0"),
            Text(color: Theme.Muted).Wrapped().Says("tips2"),
            Text(color: Theme.Muted).Wrapped().Says("supportProgressAnswer"),
            Text(color: Theme.Accent, name: "pattern")
                .And<Label, UILocalizationKeys>(text => (text.Key, text.Keys) = ("{0} - {1}", ["collectionNight", "collectionWinter"]))));

    private static DropDown Languages()
    {
        var texts = LocalizationService.Instance;
        var languages = texts.GetValuesByKey(LocalizationService.LanguagesKey)!;
        return DropDown(texts.GetValuesByKey("LANG")!, Array.IndexOf(languages, texts.Localization), chosen => texts.Localization = languages[chosen], "language");
    }

    /// <summary>Silver is short, so only what can be paid is offered.</summary>
    [Sample("Foundation.Buy")]
    private static Component Buy()
    {
        (Purse.Now.Silver, Purse.Now.Gold, Purse.Now.CasePoints) = (3000, 100, 900);
        return Dialog("buyCarResponse", [new Price(Currency.SL, 125_000), new Price(Currency.CP, 640), new Price(Currency.GL, 60)]);
    }

    [Sample("Foundation.Sell")]
    private static Component Sell() => Dialog("repairAllResponse", [new Price(Currency.SL, 12_500)], sell: true);

    [Sample("Foundation.Password")]
    private static Component Password() => Dialog("passwordInput", null, sell: true, input: true);

    [Sample("Foundation.Countdown")]
    private static Component Countdown() => ConfirmationController.Make().And<ConfirmationController, Once>(once => once.Does = thing =>
    {
        var dialog = thing.Get<ConfirmationController>()!;
        dialog.StartTimer(LocalizationService.Instance.GetTextByKey("graphicsTimer"), 5);
        once.StartRoutine(dialog.Confrimator(null, null, sell: true, needBack: false));
    });

    [Sample("Foundation.News")]
    private static Component News() => UpdateLogController.Make(
    [
        new UpdateLogNews("updateLogTitle0", "updateLogText0"),
        new UpdateLogNews("updateLogTitle1", "updateLogText1"),
        new UpdateLogNews("updateLogTitle2", "updateLogText2"),
    ]).And<UpdateLogController, Once>(once => once.Does = static thing => thing.Get<UpdateLogController>()!.ShowUpdateLog());

    [Sample("Foundation.Console")]
    private static Component Console() => Text(size: Theme.Small, name: "Console").Wrapped().Fill(40, 40, 40, 40).With(static text =>
    {
        text.Upright = Align.Start;
        var console = text.Object.Add<UIConsole>();
        text.Object.Add<Once>(once => once.Does = _ =>
        {
            console.ShowOrCloseConsole();
            Log.Info("Connected to the room service in 84 ms.");
            Log.Info("12 cars are ready.");
        });
    });

    [Sample("Start.Banned")]
    private static Component Banned() => SceneLoader.MakeStartMenu().With(static menu =>
    {
        menu.Enabled = false;
        var texts = LocalizationService.Instance;
        menu.BanReason.Text = $"{texts.GetTextByKey("banReason")} {texts.GetTextByKey("banUnknownReason")}";
        menu.BanExpires.Text = $"{texts.GetTextByKey("banExpires")} 31.12.2026 18:00";
        menu.BanUI.Hidden(false);
    });

    [Sample("Start.NewVersion")]
    private static Component NewVersion() => SceneLoader.MakeStartMenu().With(static menu =>
    {
        menu.Enabled = false;
        menu.VersionPanel.Hidden(false);
    });

    [Sample("Start.ChangedServer")]
    private static Component ChangedServer() => SceneLoader.MakeStartMenu().With(static menu =>
    {
        menu.Enabled = false;
        menu.AskTrust("drive.example").ByItself();
    });

    [Sample("Start.Loading")]
    private static Component SceneChange() => SceneLoader.MakeLoadingScreen(hasBoard: false).With(static loader => loader.Enabled = false);

    [Sample("Start.LoadingBoard")]
    private static Component SceneChangeWithBoard()
    {
        GameRun.SceneToLoad = "Mountains";
        return SceneLoader.MakeLoadingScreen(hasBoard: true).With(static loader => loader.Enabled = false);
    }

    /// <summary>Every kind of detail, in all rarities.</summary>
    [Sample("Foundation.Cards")]
    private static Component Cards()
    {
        var database = OrvoDatabase.Instance;
        return Grid(9, 180, 240, 20).Pin(Place.Middle).Holds([.. Enumerable.Range(0, 36).Select(i => Card(i % 9, i / 9))]);

        Component Card(int kind, int rarity) => Picture(Find(database.cardsBgSprite[rarity]), name: "Card").Holds(
            Picture(Find(database.cardsItemsShadowSprite[kind])).Fill(18, 44, 2, 28),
            Picture(Find(database.cardsItemsSprite[kind])).Fill(10, 34, 10, 38),
            kind % 4 == rarity ? Picture(Find(database.cardsInstalledSprite[rarity]), 44, 44).Pin(Place.TopRight, 4, 4) : null);

        Sprite? Find(string name) => database.GetSpriteByNameAndType(name, OrvoDatabase.SpriteType.Cards);
    }

    private static Component Overlays(Action<AnimationManager> show) =>
        AnimationManager.Make().And<AnimationManager, Once>(once => once.Does = thing => show(thing.Get<AnimationManager>()!));

    /// <summary>A question; the answer is written below it. Where there is no price to choose, it is asked as for a sale.</summary>
    private static Component Dialog(string key, Price[]? prices, bool sell = false, bool input = false)
    {
        var answer = Text(color: Theme.Muted, name: "answer").Pin(Place.Bottom, 0, 120);
        return ConfirmationController.Make().Holds(answer).And<ConfirmationController, Once>(once => once.Does = thing => once.StartRoutine(
            thing.Get<ConfirmationController>()!.Confrimator(prices, (price, yes) => answer.Text = yes ? $"Yes, for {price}" : "No",
                sell, LocalizationService.Instance.GetTextByKey(key), input, needBack: false)));
    }
}
