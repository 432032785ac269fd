namespace Orvo.Game.Garage.Showroom;

/// <summary>
/// Pictures of cars, parts and garments for lists. Taking one occupies a thread for a while, so those of one kind are taken one after another, those
/// on the open screen first.
/// </summary>
internal static class CarPictures
{
    /// <summary>
    /// The pictures that are still to be taken, by their folder: cars and garments do not wait for each other. A game that starts again gets a new
    /// list, as a picture of the last one may still be on its way.
    /// </summary>
    private static Dictionary<string, List<Wish>> waiting = [];

    static CarPictures() => Loop.Restarted += static () => waiting = [];

    private sealed record Wish(string Path, Component Asker, TaskCompletionSource<Sprite?> Picture);

    /// <summary>The picture; null when it does not exist, or when whoever asked is gone.</summary>
    public static Task<Sprite?> Get(string path, Component asker)
    {
        // A picture that was taken before does not wait for those that are still to be taken.
        if (Assets.Find<Sprite>(path) is { } taken) return Task.FromResult<Sprite?>(taken);
        var wish = new Wish(path, asker, new TaskCompletionSource<Sprite?>());
        var kind = path[..(path.IndexOf('/') + 1)];
        if (waiting.TryGetValue(kind, out var wishes)) wishes.Add(wish);
        else Work(waiting, kind, waiting[kind] = [wish]).ByItself();
        return wish.Picture.Task;
    }

    private static async Task Work(Dictionary<string, List<Wish>> all, string kind, List<Wish> wishes)
    {
        while (wishes.Count > 0)
        {
            var next = wishes.Find(static wish => wish.Asker.Running) ?? wishes[0];
            wishes.Remove(next);
            try
            {
                next.Picture.SetResult(next.Asker.IsDestroyed ? null : await Assets.LoadAsync<Sprite>(next.Path));
            }
            catch (Exception fault)
            {
                next.Picture.SetException(fault);
            }
        }
        all.Remove(kind);
    }
}
