using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Account;

// One client for the whole run: it comes with the first scene and outlives all others.
public partial class PlayfabController
{
    private static PlayfabController? known;

    static PlayfabController()
    {
        Loop.Restarted += awaitingConsent.Clear;
        Probes.Add("player", static () => Identity.Now.Id);
        Probes.Add("steps", static () => Identity.Now.LoadedSteps.Count);
        Probes.Add("steps.ms", static () => Math.Round(instance?.LoadingMilliseconds ?? 0));
        // A script buys without earning the money first, and without being asked whether it wants to see offers for money.
        PlayCommands.Add("shop", static async command =>
        {
            if (await command.Need(static () => Backend.Session is null ? null : instance, "player") is not { } player) return;
            MoneyOffers.Choose(true);
            await Backend.BuyForTest(new TestPurchase(command.Text(0)));
            await player.GetUserVirtualCurrency();
        });
    }

    public static PlayfabController? instance => known.Alive();

    protected override void OnWake()
    {
        if (instance is not null)
        {
            Object.Destroy();
            return;
        }
        known = this;
        Object.Survive();
        App.Ending += SendLastProgress;
        Current<IBackendSession>.It = this;
        RoomClient.Current.Disconnected += OnRoomsClosed;
        RoomClient.Current.ConnectFailed += OnRoomsClosed;
        MoneyOffers.Changed.Add(this, static () => TellMoneyOffers().ByItself());
        LocalizationService.Instance.OnChangeLocalization.Add(this, ChooseLanguage);
        ChooseLanguage();
    }

    protected override void OnStart()
    {
        // Starts of the game on this computer, counted up to ten. Nothing in the game reads them.
        const string Starts = "enterGameCount";
        const int ManyStarts = 10;
        if (Store.Main.GetInt(Starts) is var starts and < ManyStarts) Store.Main.Set(Starts, starts + 1);
        App.KeepAwake();
        StartRoutine(TaskProgressUpdater());
        StartRoutine(SpecialEventTimer());
        StartRoutine(VipTimer());
    }

    /// <summary>The server gives its reasons in the language that the player reads.</summary>
    private static void ChooseLanguage() => Backend.Language = CultureInfo.GetCultures(CultureTypes.NeutralCultures)
        .FirstOrDefault(static culture => culture.EnglishName == LocalizationService.Instance.Localization)?.TwoLetterISOLanguageName ?? "en";
}
