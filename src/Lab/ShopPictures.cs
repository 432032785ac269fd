using Orvo.Contract;
using Orvo.Places;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Peoplemaking;

namespace Orvo.Lab;

/// <summary>
/// Takes the shop's pictures of cars whose designs have changed since the pictures that come with the game, and ends. --anew takes all of them,
/// --car NAME,NAME those of some cars.
/// </summary>
[Scene("ShopPictures", Furniture.None)]
public static class ShopPictures
{
    public static void Build() => new SceneObject("Photographer").Add<ShopPhotographer>();
}

/// <summary>Asks for one picture after the other, as the shop does.</summary>
public sealed class ShopPhotographer : Photographer
{
    protected override IEnumerator Shoot()
    {
        foreach (var (asset, file) in CarPortraits.Delivered)
        {
            if (!Models.Any(car => asset.Contains(car, StringComparison.OrdinalIgnoreCase))) continue;
            if (LabOptions.Anew) File.Delete(file);
            if (File.Exists(file)) continue;
            var taking = Assets.LoadAsync<Sprite>(asset);
            yield return taking;
            var name = Path.GetFileName(file);
            // Takes away the pictures of older designs: up to the first dot their names are the same.
            if (Directory.Exists(Path.GetDirectoryName(file)))
                foreach (var old in Directory.GetFiles(Path.GetDirectoryName(file)!, name[..(name.IndexOf('.') + 1)] + "*")) File.Delete(old);
            Pictures.Save(taking.Result!.Texture, file);
            Console.WriteLine(file);
        }
    }
}

/// <summary>
/// Takes the pictures for the wardrobe that do not come with the game yet, and ends. --anew takes all of them, --groups NAME,NAME those of some kinds of
/// garments, --type Male or Female those of one body.
/// </summary>
[Scene("WearPictures", Furniture.None)]
public static class WearPictureStudio
{
    public static void Build() => new SceneObject("Photographer").Add<WearPhotographer>();
}

/// <summary>Asks for one picture after the other, as the wardrobe does.</summary>
public sealed class WearPhotographer : Photographer
{
    protected override IEnumerator Shoot()
    {
        var groups = LabOptions.Groups.Value.Split(',');
        foreach (var type in new[] { SkinType.Male, SkinType.Female })
        {
            if (LabOptions.Type.Value is { } wanted && wanted != type) continue;
            foreach (var (asset, file) in WearPictures.Delivered(type))
            {
                if (!groups.Any(group => asset.Contains(group, StringComparison.OrdinalIgnoreCase))) continue;
                if (LabOptions.Anew) File.Delete(file);
                if (File.Exists(file)) continue;
                var taking = Assets.LoadAsync<Sprite>(asset);
                yield return taking;
                Pictures.Save(taking.Result!.Texture, file);
                Console.WriteLine(file);
            }
        }
    }
}
