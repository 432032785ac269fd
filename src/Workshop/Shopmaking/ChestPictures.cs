using Orvo.Contract;
using Orvo.Game.Shop;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;

namespace Orvo.Workshop.Shopmaking;

/// <summary>
/// The chests, the presents for friends, and photographs of the chests for the shop. Like pictures of cars, these are only taken when another thread than
/// the main one asks.
/// </summary>
public static class ChestPictures
{
    /// <summary>Raise this when chests look different: then their pictures are taken anew.</summary>
    private const int Design = 1;
    private static readonly (int Width, int Height) Size = (640, 480);

    public static void Register()
    {
        Assets.AddFolder("Chests", ChestShapes.Make);
        Assets.AddFolder("Gifts", GiftShapes.Make);
        Assets.AddFolder("ChestPictures", Get, mayLack: true);
    }

    private static Sprite? Get(string name)
    {
        if (!Enum.TryParse<ChestRarity>(name, out var rarity)) return null;
        var file = MadeThings.PathOf("pictures", "Chest" + name, $"{Design}", ".png");
        if (KeptPictures.Find(file) is { } known) return known;
        if (!Renderer.IsOn || SynchronizationContext.Current is not null) return null;
        var taken = Loop.Ask(() => Take(rarity));
        return new Sprite(KeptPictures.Keep(file, taken.GetAwaiter().GetResult()));
    }

    private static async Task<Texture> Take(ChestRarity rarity)
    {
        var booth = new SceneObject("Chest booth");
        // Far below everything that the player sees.
        booth.Transform.Position = new Vector3(0, -950, 0);
        try
        {
            var chest = Chest.Create(rarity, booth);
            var camera = new SceneObject("Camera", booth).Add<Camera>(static made =>
                (made.Enabled, made.Clear, made.BackColor, made.Near, made.FieldOfView) = (false, ClearMode.Color, Color.Clear, 0.1f, 24));
            camera.Aspect = (float)Size.Width / Size.Height;
            camera.Transform.LocalPosition = new Vector3(1.9f, 1.9f, 4.2f);
            camera.Transform.LookAt(booth.Transform.PointToWorld(new Vector3(0, 0.48f, 0)));
            await PhotoBooth.Introduce(chest.Object, camera, booth);
            return await PhotoBooth.Photograph(camera, Size, booth);
        }
        finally
        {
            booth.Destroy();
        }
    }
}
