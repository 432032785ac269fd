using System.Diagnostics;

namespace Orvo.Online.Backend;

/// <summary>An advert on the screen. It ends by itself and counts as watched, unless it is closed before.</summary>
public sealed class Advert(string placement, TimeSpan length, bool pays)
{
    private readonly TaskCompletionSource<bool> ended = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly Stopwatch watch = Stopwatch.StartNew();

    public string Placement { get; } = placement;

    public TimeSpan Length { get; } = length;

    /// <summary>Whether the player gets something for watching it to its end.</summary>
    public bool Pays { get; } = pays;

    /// <summary>Real time since it began, not game time: the server goes by that, too.</summary>
    public TimeSpan Elapsed => watch.Elapsed;

    public bool IsOver => ended.Task.IsCompleted;

    /// <summary>Closed before its end: no reward.</summary>
    public void Close() => ended.TrySetResult(false);

    internal async Task<bool> Play()
    {
        await Task.WhenAny(ended.Task, Task.Delay(Length));
        ended.TrySetResult(true);
        return await ended.Task;
    }
}

/// <summary>Stands in for an advertising service: its adverts are screens of a few seconds. Nothing is loaded from anywhere.</summary>
public sealed class Adverts
{
    private static readonly TimeSpan rewardedLength = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan interstitialLength = TimeSpan.FromSeconds(3);

    private Advert? current;

    /// <summary>An advert begins: time to draw it.</summary>
    public event Action<Advert>? Showing;

    /// <summary>The next rewarded advert is ready.</summary>
    public Signal Loaded { get; } = new();

    /// <summary>Only one advert at a time.</summary>
    public bool IsRewardedReady => current == null;

    /// <summary>Ends with true when the reward is earned.</summary>
    public Task<bool> ShowRewarded(string placement) => Show(placement, rewardedLength, pays: true);

    /// <summary>Ends with true when the advert was shown.</summary>
    public async Task<bool> ShowInterstitial()
    {
        if (current != null) return false;
        await Show("interstitial", interstitialLength, pays: false);
        return true;
    }

    private async Task<bool> Show(string placement, TimeSpan length, bool pays)
    {
        if (current != null) return false;
        current = new Advert(placement, length, pays);
        try
        {
            Showing?.Invoke(current);
            return await current.Play();
        }
        finally
        {
            current = null;
            Loaded.Raise();
        }
    }
}
