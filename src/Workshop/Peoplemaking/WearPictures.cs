using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.People;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Movement;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Pictures of clothes for the wardrobe, photographed on a plainly dressed figure: "Male_Cap_3", "Female_Preset_1", or "Male_Shoes_Default" for the
/// stock. They come with the game; newer items are photographed once on each computer. That takes some frames of the main loop, so another thread must
/// ask for them.
/// </summary>
internal static class WearPictures
{
    private const string Stock = "_" + nameof(SkinPartGroup.Default);
    private static readonly (int Width, int Height) Size = (376, 212);

    /// <summary>The files of designs: when one of them changes, the pictures are taken anew.</summary>
    private static readonly string[] Designs = ["bodies", "faces", "wear"];

    /// <summary>Only one figure at a time is dressed and photographed.</summary>
    private static readonly SemaphoreSlim Turn = new(1);

    /// <summary>The names of all pictures on one body, and the files that come with the game.</summary>
    public static IEnumerable<(string Asset, string File)> Delivered(SkinType type)
    {
        var garments = from place in Enum.GetValues<SkinPartType>()
                       where place != SkinPartType.Default
                       from id in OrvoDatabase.Instance.GetCharacterCustomizationGroups(type, place)
                           .SelectMany(static kind => Enumerable.Range(0, kind.items.Count).Select(number => $"{kind.group}_{number}")).Prepend(place + Stock)
                       select id;
        return OrvoDatabase.Instance.GetSkinPresetsForType(type).Select(static look => $"Preset_{look.Id}").Concat(garments)
            .Select(id => ($"WearPictures/{type}_{id}", Delivery($"{type}_{id}")));
    }

    public static void Register() => Assets.AddFolder("WearPictures", Find, mayLack: true);

    private static string Delivery(string id) => Path.Combine(ContentFolder.Path, "WearPictures", id + ".webp");

    private static Sprite? Find(string id)
    {
        if (id.Split('_') is not [var body, var group, var number] || !Enum.TryParse(body, out SkinType type) || !id.All(IsOfName)) return null;
        if (KeptPictures.Read(Delivery(id)) is { } delivered) return delivered;
        var file = MadeThings.PathOf("wear", id, string.Concat(Designs.Select(PeopleFile.TextOf)), ".png");
        if (KeptPictures.Find(file) is { } known) return known;
        // The main loop takes the picture, so a caller on the main loop would wait for itself for ever: it gets none.
        if (!Renderer.IsOn || SynchronizationContext.Current is not null) return null;
        var taken = Loop.Ask(async () =>
        {
            await Turn.WaitAsync();
            try
            {
                return await Take(type, group, group == "Preset" ? $"preset-{type}_{number}" : id);
            }
            finally
            {
                Turn.Release();
            }
        });
        return new Sprite(KeptPictures.Keep(file, taken.GetAwaiter().GetResult()));
    }

    private static async Task<Texture> Take(SkinType type, string group, string id)
    {
        // The booth stands far below everything that the player sees, and stays when he goes elsewhere meanwhile.
        var booth = new SceneObject("Fitting booth");
        booth.Survive();
        booth.Transform.Position = new Vector3(0, -700, 0);
        try
        {
            var figure = booth.Add<CharacterView>();
            await figure.Spawn(CharacterConfig.Stock(0, type));
            if (group == "Preset") await figure.SetPresetById(id);
            else if (!id.EndsWith(Stock, StringComparison.Ordinal)) await figure.SetPartById(id);
            var camera = new SceneObject("Camera", booth).Add<Camera>(static made =>
                (made.Enabled, made.Clear, made.BackColor, made.Near) = (false, ClearMode.Color, Color.Clear, 0.05f));
            // A standing figure has a hand at its hip. At the start of a gesture both hands hang down, so that what they wear is fully seen.
            var (pose, at) = IsOfHands(group) ? ("Emoji_0", 0) : ("Locomotion", 0.2f);
            var animator = figure.Skin!.Object.Get<CharacterAnimationController>()!.Animator;
            animator.Show(pose, at);
            animator.Enabled = false;
            var body = booth.GetInChildren<Skin>().First();
            // Hides the trousers in pictures of hands, where a piece of the hip would only confuse.
            if (IsOfHands(group)) body.SkinMeshRenderers[(int)SkinPartType.Pants].Enabled = false;
            Aim(camera, body, group);
            return await PhotoBooth.Photograph(camera, Size, booth);
        }
        finally
        {
            booth.Destroy();
        }
    }

    private static bool IsOfName(char letter) => char.IsAsciiLetterOrDigit(letter) || letter == '_';

    private static bool IsOfHands(string group) => group is "Gloves" or "Hand" or "Watch" or "Decorations" or "Tatoo";

    private static void Aim(Camera camera, Skin body, string group)
    {
        // Which part is photographed, how far above it the camera aims, and how many metres the picture shows.
        var (part, rise, tall) = group switch
        {
            "Hair" or "Hairstyle" or "OtherHair" or "Cap" or "Hat" or "Helmet" or "Mask" => (SkinPartType.Hair, 0.05f, 0.46f),
            "Face" or "European" or "Asian" or "African" or "Latin" or "FaceAccessories" or "Glasses" or "FaceMask" or "Beard" or "Makeup" =>
                (SkinPartType.Hair, 0.08f, 0.3f),
            "Sneakers" or "Shoes" or "Boots" or "Slippers" => (SkinPartType.Shoes, 0.02f, 0.42f),
            "Pants" or "SlimPants" or "Shorts" or "Skirts" => (SkinPartType.Pants, -0.36f, 1.2f),
            "Shirt" or "Body" or "Outwear" or "Backpack" => (SkinPartType.Body, 0.06f, 1),
            "Watch" => (SkinPartType.Hand, 0.03f, 0.13f),
            // Costumes are recognised by face and chest; a whole figure would be too small.
            "Preset" or "Costume" => (SkinPartType.Body, 0.06f, 1.16f),
            _ when IsOfHands(group) => (SkinPartType.Hand, 0, 0.32f),
            _ => (SkinPartType.Pants, 0, 1.95f),
        };
        const float Lens = 18;
        var away = tall / 2 / MathF.Tan(Lens / 2 * Maths.ToRadians);
        var heading = (group == "Backpack" ? 205 : 28) * Maths.ToRadians;
        camera.FieldOfView = Lens;
        camera.Aspect = (float)Size.Width / Size.Height;
        var middle = body.PartPivots.First(pivot => pivot.Part == part).Pivot.Position + rise * Vector3.UnitY;
        // Only hands are photographed at their own place; everything else is centred on the body.
        if (part != SkinPartType.Hand) middle = middle with { X = body.Transform.Position.X, Z = body.Transform.Position.Z };
        // A little further from the body, so that the shirt stays out of the picture.
        if (group == "Watch") middle.X += 0.035f * MathF.Sign(middle.X - body.Transform.Position.X);
        // Bracelets are worn on the other hand.
        if (group == "Decorations") (middle.X, heading) = (2 * body.Transform.Position.X - middle.X, -heading);
        camera.Transform.Position = middle + new Vector3(MathF.Sin(heading), 0.12f, MathF.Cos(heading)) * away;
        camera.Transform.LookAt(middle);
    }
}
