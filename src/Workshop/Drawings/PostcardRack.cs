namespace Orvo.Workshop.Drawings;

/// <summary>Pictures of the game's own cars on its roads, once they are taken.</summary>
internal static class PostcardRack
{
    public const int Count = 3;

    /// <summary>The picture of this number, the first one as long as it is missing, or none before any was taken.</summary>
    public static Sprite? Find(int number) => KeptPictures.Find(File(number)) ?? KeptPictures.Find(File(0));

    public static string File(int number) => KeptPictures.PathOf($"Postcard{number}.jpg");
}
