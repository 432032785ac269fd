using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Fitting;
using Orvo.Places;
using Orvo.Workshop.Peoplemaking;

namespace Orvo.Lab;

/// <summary>
/// Photographs every item that people can wear, on both bodies, in one picture, and ends. The picture goes to --sheet FOLDER, or to the current one;
/// --groups Shirt,Hat chooses some items, --pose Driving shows everybody as at the wheel.
/// </summary>
[Scene("WardrobeSheet", Furniture.None)]
public static class WardrobeSheet
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>(static sky => sky.Look = SkyLook.Studio);
        new SceneObject("Photographer").Add<WardrobePhotographer>();
    }
}

public sealed class WardrobePhotographer : Photographer
{
    private const int Width = 230, Height = 400;

    // Where the camera looks: how far above the bone that wears the item, from how much higher, from how far away, and through which lens.
    private static readonly (float Aim, float Height, float Distance, float Lens) Whole = (0.02f, 0.25f, 4.4f, 25), Face = (0.08f, 0.02f, 1.6f, 14),
        Feet = (0.05f, 0.41f, 1.8f, 14), Hands = (0, 0.13f, 1.9f, 12);

    protected override IEnumerator Shoot()
    {
        Stagecraft.Floor(null, 30, Vector3.Zero);
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Near = 0.05f;
        var wanted = LabOptions.Groups.Value.Split(',', StringSplitOptions.RemoveEmptyEntries);
        var pose = LabOptions.Pose.Value;
        var sheet = new PictureSheet(Width, Height, 16);
        foreach (var item in PeopleWorkshop.Items.Where(item => wanted.Length == 0 || wanted.Contains(item.Split('/')[0])))
        {
            foreach (var type in new[] { SkinType.Male, SkinType.Female })
            {
                if (Sold(type, item) is not { } sold) continue;
                var body = PeopleSheet.Dress(type, [item], sits: pose == "Driving");
                PeopleSheet.Pose(body, type, pose);
                Check(type, item, sold);
                yield return null;
                // Backpacks take the slot of the hands, but are seen on the whole figure.
                var (aim, height, distance, lens) = sold.skinPartType switch
                {
                    SkinPartType.Hair or SkinPartType.Face or SkinPartType.FaceAccessories => Face,
                    SkinPartType.Hand when !item.StartsWith("Backpack") => Hands,
                    SkinPartType.Shoes => Feet,
                    _ => Whole,
                };
                // A whole figure is aimed at by its hips.
                var bone = lens == Whole.Lens ? SkinPartType.Pants : sold.skinPartType;
                var middle = body.PartPivots.First(pivot => pivot.Part == bone).Pivot.Position + aim * Vector3.UnitY;
                foreach (var heading in new[] { 28, 200 })
                {
                    var (sin, cos) = MathF.SinCos(heading * Maths.ToRadians);
                    camera.FieldOfView = lens;
                    camera.Transform.Position = middle + new Vector3(sin * distance, height, cos * distance);
                    camera.Transform.LookAt(middle);
                    sheet.Add(Renderer.Photograph(camera, Width, Height));
                }
                body.Object.Destroy();
                Assets.Unload($"Visuals/{type}/{sold.skinPartType}/{item}");
            }
        }
        sheet.Save(Path.Combine(LabOptions.Sheet.Value ?? ".", "wardrobe.png"));
    }

    private static OrvoDatabase.CustomizationItem? Sold(SkinType type, string item) => item.Split('/') is [var name, var number]
        ? OrvoDatabase.Instance.GetCharacterCustomizationItem(type, Enum.Parse<SkinPartGroup>(name), int.Parse(number)) : null;

    /// <summary>Prints which colours of an item players should be able to choose, where the catalogue says something else.</summary>
    private static void Check(SkinType type, string item, OrvoDatabase.CustomizationItem sold)
    {
        var shape = Assets.Load<CharacterCustomizationPart>($"Visuals/{type}/{sold.skinPartType}/{item}")!;
        foreach (var material in new[] { OrvoDatabase.MaterialType.Opaque, OrvoDatabase.MaterialType.Transparent })
            if (CustomizationInfoTool.ChannelsOf(shape, material) is var used && used != CustomizationInfoTool.ChannelsOf(sold, material))
                Console.WriteLine($"{type} {item}: {material} {used}");
    }
}
