namespace Orvo.Game.Garage.Showroom;

/// <summary>
/// Pictures of cars for lists. Some have to be taken first, which keeps a worker of the game waiting; so they come one after another, those that
/// the player looks at before the others.
/// </summary>
internal static class CarPictures
{
    private static readonly List<Wish> Waiting = [];
    private static bool isWorking;

    static CarPictures() => Loop.Restarted += static () =>
    {
        Waiting.Clear();
        isWorking = false;
    };

    private sealed record Wish(string Path, Component Asker, TaskCompletionSource<Sprite?> Picture);

    /// <summary>The picture, or none when there is none or nobody wants it any more.</summary>
    public static Task<Sprite?> Get(string path, Component asker)
    {
        // What was taken for another list need not wait for those that are still to be taken.
        if (Assets.Find<Sprite>(path) is { } taken) return Task.FromResult<Sprite?>(taken);
        var wish = new Wish(path, asker, new TaskCompletionSource<Sprite?>());
        Waiting.Add(wish);
        if (!isWorking) Work().ByItself();
        return wish.Picture.Task;
    }

    private static async Task Work()
    {
        isWorking = true;
        while (Waiting.Count > 0)
        {
            var next = Waiting.Find(static wish => wish.Asker.Running) ?? Waiting[0];
            Waiting.Remove(next);
            try
            {
                next.Picture.SetResult(next.Asker.IsDestroyed ? null : await Assets.LoadAsync<Sprite>(next.Path));
            }
            catch (Exception fault)
            {
                next.Picture.SetException(fault);
            }
        }
        isWorking = false;
    }
}
