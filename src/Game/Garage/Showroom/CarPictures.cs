namespace Orvo.Game.Garage.Showroom;

/// <summary>
/// Pictures of cars for lists. Some have to be taken first, which keeps a worker of the game waiting; so they come one after another, in the order
/// in which they were asked for.
/// </summary>
internal static class CarPictures
{
    private static readonly SemaphoreSlim Turn = new(1);

    /// <summary>The picture, or none when there is none or nobody wants it any more.</summary>
    public static async Task<Sprite?> Get(string path, IMortal asker)
    {
        await Turn.WaitAsync();
        try
        {
            return asker.IsDestroyed ? null : await Assets.LoadAsync<Sprite>(path);
        }
        finally
        {
            Turn.Release();
        }
    }
}
