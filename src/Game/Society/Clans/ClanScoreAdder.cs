using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;

namespace Orvo.Game.Society.Clans;

/// <summary>
/// Sends the player's points for one contest to his clan. Driving brings points by the dozen: they are sent together, at most every ten seconds, and
/// also after the drive has ended.
/// </summary>
internal sealed class ClanScoreAdder(SocialServices services, Versus contest)
{
    private const float SecondsOfNews = 6;

    private static readonly TimeSpan interval = TimeSpan.FromSeconds(10);

    private readonly TaskCompletionSource closing = new();
    private DateTime fullUntil;
    // Points that the server has not taken yet.
    private int pending;
    private Task sending = Task.CompletedTask;

    /// <summary>The contest that the points are for. Those that are not sent when it ends are lost.</summary>
    public Versus Contest => contest;

    /// <summary>The server takes no more of the player's points today.</summary>
    public bool IsDayFull => OnlineServices.Now < fullUntil;

    private bool Runs => services == SocialServices.Now && services.Versus.CurrentVersus.CurrentValue == contest;

    public void Add(int points)
    {
        pending += points;
        if (!sending.IsCompleted) return;
        sending = Send();
        sending.ByItself();
    }

    /// <summary>Sends the points that are left at once, because the game closes.</summary>
    public Task SendLast()
    {
        closing.TrySetResult();
        return sending;
    }

    private async Task Send()
    {
        // The points that are being sent, with the id of their request, and the most that the server is offered at once.
        var (batch, request, most) = (0, "", int.MaxValue);
        while (Runs && pending > 0)
        {
            if (batch == 0) (batch, request) = (Math.Min(pending, most), BackendClient.NewRequest());
            var answer = await services.Versus.AddPoints(batch, request);
            switch (answer.Error)
            {
                case null:
                    pending -= batch;
                    batch = 0;
                    break;
                case { IsUndecided: true }:
                    // Without an answer the same request is sent again: the server counts it once.
                    break;
                case { ErrorCode: ErrorCode.LIMIT }:
                    EndDay();
                    batch = 0;
                    break;
                case var refusal:
                    Log.Info($"The contest has not taken {batch} points yet: {refusal.Message}");
                    // After a long time without a connection more points may wait than the server takes at once: it is offered fewer.
                    most = Math.Max(batch / 2, 1);
                    batch = 0;
                    break;
            }
            if (closing.Task.IsCompleted && answer.IsFailure) return;
            await Task.WhenAny(Task.Delay(interval, Engine.Streams.RealTime), closing.Task);
        }
    }

    /// <summary>Drops all points until the server's next day, and tells the player so.</summary>
    private void EndDay()
    {
        // A refusal that comes just after midnight may still be about the day before.
        (pending, fullUntil) = (0, (OnlineServices.Now - DateTimeExtensions.JustBegun).Date.AddDays(1));
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("versusDayFull"), SecondsOfNews);
    }
}
