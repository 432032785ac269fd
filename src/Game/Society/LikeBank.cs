using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Society;

/// <summary>
/// The likes that the player can give away today. The server keeps the bank and fills it each day. Likes that he gives leave it at once, and are sent
/// even if the match ends meanwhile.
/// </summary>
public sealed class LikeBank : PlayerState<LikeBank>
{
    // Milliseconds.
    private const int BetweenGifts = 100, BetweenTries = 5000;

    private readonly Queue<(string Player, int Likes, string Request)> given = [];
    private bool isSending, isLoading;

    public int Left => Level?.bank ?? 0;
    public int Capacity => Level?.bankCapacity ?? 0;

    /// <summary>Likes a second that a heart gathers at full speed while it is held.</summary>
    public float Speed => 10 * (Level?.interval ?? 0);

    /// <summary>The time until the server fills the bank again; zero once it should have.</summary>
    public TimeSpan UntilRefill => Level is { } level
        && DateTime.TryParse(level.lastUpdateTime, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out var filled)
        && filled + TimeSpan.FromDays(1) - OnlineServices.Now is { Ticks: > 0 } left ? left : TimeSpan.Zero;

    private static PopularityLevel? Level => Social.Now.Popularity?.FirstOrDefault();

    /// <summary>The level as players read it, from 1.</summary>
    private static int? LevelNumber => int.TryParse(Level?.id, CultureInfo.InvariantCulture, out var number) ? number + 1 : null;

    /// <summary>Reads the bank anew, and leaves the player a notification when his popularity has reached another level.</summary>
    /// <returns>Whether it has.</returns>
    public async Task<bool> Load()
    {
        if (isLoading || PlayfabController.instance is not { } backend) return false;
        isLoading = true;
        var before = LevelNumber;
        try
        {
            await backend.GetPopularityLevelStart();
        }
        finally
        {
            isLoading = false;
        }
        if (Now != this || !(LevelNumber > before)) return false;
        Social.Now.Notifications.Push(new Notification($"{LocalizationService.Instance.GetTextByKey("popularityLvAp")} {LevelNumber}",
            static () => Current<IGarageScreens>.It?.SwitchScreen(ScreenId.OwnProfile)));
        return true;
    }

    public void Give(string player, int likes)
    {
        if (likes < 1 || likes > Left) return;
        Level!.bank -= likes;
        given.Enqueue((player, likes, Guid.NewGuid().ToString("N")));
        if (!isSending) Send().ByItself("Likes");
    }

    private async Task Send()
    {
        isSending = true;
        try
        {
            while (Now == this && given.TryPeek(out var next))
            {
                var isDecided = PlayfabController.instance is { } backend && await backend.AddUserPopularity(next.Player, next.Likes, next.Request);
                if (isDecided) given.Dequeue();
                await Task.Delay(isDecided ? BetweenGifts : BetweenTries);
            }
        }
        finally
        {
            isSending = false;
        }
    }
}
