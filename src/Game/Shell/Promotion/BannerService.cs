using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;

namespace Orvo.Game.Shell.Promotion;

public enum Banner
{
    /// <summary>On the player's way into a skills test. Other matches begin without a banner.</summary>
    VelmoraBeforeStart,
    /// <summary>Between the end of a skills test and its results.</summary>
    VelmoraAfterGame,
}

/// <summary>
/// Banners as the server sets them; without its settings none is shown. A banner comes between two steps of the game, which goes on when it is closed.
/// </summary>
public sealed class BannerService
{
    private const int OverScreens = 92;
    private static BannerService? instance;

    private readonly Dictionary<Banner, BannerData> available = [];
    private Canvas? screen;

    static BannerService() => Loop.Restarted += static () => instance = null;

    private BannerService()
    {
        foreach (var config in RemoteConfigProvider.GetConfig<BannerServiceConfig>()?.banners ?? [])
        {
            if (Enum.TryParse<Banner>(config.key, out var banner) && Enum.IsDefined(banner)) available[banner] = new BannerData(config);
            else Log.Warn($"There is no banner \"{config.key}\".");
        }
    }

    /// <summary>Made at its first use, after the sign-in.</summary>
    public static BannerService Instance => instance ??= new BannerService();

    public bool IsBannerShown => screen.Alive() is not null;

    /// <param name="closed">Goes on with the game: called when the banner is closed, or at once if none is shown.</param>
    public bool TryShow(Banner banner, Action? closed)
    {
        if (!IsBannerShown && available.TryGetValue(banner, out var data) && data.MayShow(DateTime.UtcNow))
        {
            Show(data, closed);
            return true;
        }
        closed?.Invoke();
        return false;
    }

    /// <summary>Shows a banner even beyond its limits. Nothing in the game calls it.</summary>
    public void ForceShow(Banner banner, Action? closed)
    {
        if (available.TryGetValue(banner, out var data)) Show(data, closed);
        else closed?.Invoke();
    }

    public void Hide()
    {
        screen.Alive()?.Object.Destroy();
        screen = null;
    }

    private void Show(BannerData data, Action? closed)
    {
        Hide();
        data.CountShow(DateTime.UtcNow);
        screen = Canvas.Create("Banners", OverScreens);
        screen.Holds(VelmoraBanner.Make(data.Config.link, () =>
        {
            Hide();
            closed?.Invoke();
        }));
    }

    /// <summary>A banner's limits, and how far they are used up.</summary>
    public sealed class BannerData(BannerConfig config)
    {
        private readonly string todayKey = config.key + "_showsToday";
        private readonly string lastKey = config.key + "_lastOpened";

        public BannerConfig Config => config;
        public int ShowsInSession { get; private set; }

        private DateTime? LastOpened => IsoDate.Read(Store.Main.GetText(lastKey));

        public int ShowsToday(DateTime now) => LastOpened?.Date == now.Date ? Store.Main.GetInt(todayKey) : 0;

        public bool MayShow(DateTime now) =>
            config.available && ShowsInSession < config.maxShowPerSession && ShowsToday(now) < config.maxShowPerDay
            && (LastOpened is not { } last || now - last >= TimeSpan.FromMinutes(config.showDelayMinutes));

        public void CountShow(DateTime now)
        {
            Store.Main.Set(todayKey, ShowsToday(now) + 1);
            Store.Main.Set(lastKey, IsoDate.Write(now));
            ShowsInSession++;
        }
    }
}
