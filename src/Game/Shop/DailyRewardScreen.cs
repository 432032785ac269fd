using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Roulettes;
using Orvo.Game.Shell.Reminders;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>Locks what one of the coming days will bring. A player who bought it now would get only its worth on that day.</summary>
internal sealed record DailyRewardLock() : ItemLock(LockedBy.DailyReward)
{
    public override Action Way => static () => UiController.instance?.SwitchScreen(ScreenId.DailyReward);

    public static DailyRewardLock? Of(string item) => Bonuses.Now is { DailyRewardsTaken: { } taken } bonuses
        && bonuses.DailyRewards.Skip(taken.day).Any(reward => reward.type is DailyRewardType.SkinPart or DailyRewardType.Animation && reward.id == item)
            ? new DailyRewardLock() : null;
}

/// <summary>Knows whether today's present waits, even when a new day begins while the player is here.</summary>
public sealed class DailyRewardManager : Component
{
    /// <summary>The day's present was taken, or a new day may have begun.</summary>
    public static Signal Changed { get; } = new();

    static DailyRewardManager() => Loop.Restarted += Changed.Clear;

    /// <summary>When the next present can be taken; none while one waits.</summary>
    public static DateTime? Next => Bonuses.Now.DailyRewardsTaken is { canRecieved: false } taken
        ? (IsoDate.Read(taken.recievedRewardDate) ?? OnlineServices.Now).Date.AddDays(1) : null;

    /// <summary>What a day brings this player. For what he owns already he gets its worth.</summary>
    public static Reward PresentOf(int day)
    {
        var (present, taken) = (Bonuses.Now.DailyRewards[day], Bonuses.Now.DailyRewardsTaken);
        if (day < taken?.day) return taken.paid.TryGetValue(day, out var paid) ? paid : present;
        return ((Reward)present).IsOwned && OrvoSettings.Economy.WorthOf(present) is { } worth ? worth : present;
    }

    /// <summary>Takes today's present, which is the player's at once.</summary>
    public static async Task<bool> TakeReward()
    {
        var bonuses = Bonuses.Now;
        if (bonuses.DailyRewardsTaken is not { canRecieved: true } before) return false;
        if (await ServerApi.DailyReward.TakeReward().Told() is not { Success: true } taken) return false;
        bonuses.DailyRewardsTaken = taken.Data;
        if (bonuses != Bonuses.Now) return true;
        // For a present that the player owned already, the server's message tells its worth in money.
        RewardProvider.Receive(ContractJson.Read<CurrencyAmount>(taken.Message) is { } worth ? worth : (Reward)bonuses.DailyRewards[before.day]);
        Journal.Count(Feat.DailyReward);
        NotificationManager.Instance.Renew(Reminder.DailyReward);
        Changed.Raise();
        return true;
    }

    protected override void OnWake()
    {
        Door.Light(ScreenId.DailyReward, static () => Bonuses.Now.DailyRewardsTaken?.canRecieved == true, this);
        Locks.Register(LockedBy.DailyReward, DailyRewardLock.Of, this);
        Door.Light(ScreenId.DailySpin, static () => RouletteManager.MayBeFree, this);
    }

    protected override void OnEnabled() => StartRoutine(ServerDate.Follow(static () => Next, async () =>
    {
        await PlayfabController.instance!.GetDailyRewardUserData();
        Changed.Raise();
    }));
}

/// <summary>A present for every day on which the player looks in, and the better ones at the end.</summary>
[OnScreens(ScreenId.DailyReward)]
public sealed class DailyRewardScreen : Component, IRenews
{
    private const int Columns = 10;
    private const float Width = 168, Height = 212;

    private Component track = null!;
    private Label timer = null!;
    private Button takeButton = null!;

    protected override void OnWake()
    {
        this.Holds(ShopGround.Lay(this), Column(20, name: "Daily rewards").Fill(0, 12).Holds(
            Scroll(track = Grid(Columns, Width, Height, 12, 10, "Days").With(static days => days.Along = Align.Middle)).Grow(),
            SubscriptionsManager.Make(),
            Row(24, (32, 16), name: "Today").OnPanel().Holds(
                Sign(Icon.Calendar, Theme.Title, Theme.Accent),
                timer = Text(size: Theme.Caption, name: "timer").With(static text => text.FixedDigits = true).Grow(),
                takeButton = MainButton("", Take, "takeReward").Says("takeReward"))));
        DailyRewardManager.Changed.RefreshWhileShown(this, Show);
    }

    // The player may have got one of the presents elsewhere. Its day then shows what it is worth instead.
    public void Renew() => Show();

    protected override void OnEnabled() => StartRoutine(CountDown());

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    private void Show()
    {
        track.Object.DestroyChildren();
        if (Bonuses.Now.DailyRewardsTaken is not { } taken) return;
        for (var day = 0; day < Bonuses.Now.DailyRewards.Count; day++) track.Holds(Day(day, taken));
        takeButton.Object.Active = taken.canRecieved;
    }

    private static Component Day(int day, DailyRewardUserData taken)
    {
        var (isTaken, isToday) = (day < taken.day, day == taken.day && taken.canRecieved);
        var tile = RewardTile.Make(DailyRewardManager.PresentOf(day), Width, Height - 36);
        tile.Mark(isTaken ? Icon.Check : null, Theme.Good, isTaken);
        var cell = Area(Width, Height, $"Day {day + 1}").Holds(
            Text($"{Texts("day")} {day + 1}", Theme.Small, isToday ? Theme.Accent : Theme.Muted, Align.Middle).Fill(0, 0, 0, Height - 34),
            tile.Pin(Place.Bottom));
        if (isToday) cell.Holds(Shape(Theme.Accent.WithAlpha(0), Theme.CardRadius, "Today").Fill(-4, 32, -4, -4).With(static frame => (frame.Border, frame.Edge) = (5, Theme.Accent)));
        return cell;
    }

    private async Task Take()
    {
        if (Bonuses.Now.DailyRewardsTaken is not { } taken) return;
        var reward = DailyRewardManager.PresentOf(taken.day);
        if (!await DailyRewardManager.TakeReward()) return;
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.taskComplete);
        if (!IsDestroyed) RewardFlight.Start(takeButton, reward);
    }

    private IEnumerator CountDown()
    {
        while (true)
        {
            timer.Text = DailyRewardManager.Next is { } next ? $"{Texts("updateIn")} {next.ToTimerText()}" : Texts("dailyWaits");
            yield return Wait.RealSeconds(1);
        }
    }
}
