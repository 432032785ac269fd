/*
 * Builds sixty town houses and the light that their shops throw onto the pavement. Build first
 * makes a stock of shared models: walls and roofs for two to five floors, and one shop front for
 * each awning colour. It then puts every house together from three of them and adds a pool of
 * light and a sign. The random generator belongs to the caller, who goes on drawing from it, so
 * another number of draws here also changes what is placed later. GalleryNightGlow holds the pools
 * and fades them with the night.
 */
using Orvo.Places;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Lab;

/// <summary>Two rows of town houses with shops below: their fronts face the street.</summary>
internal static class GalleryHouses
{
    /// <summary>
    /// Houses stand exactly this far apart, and GalleryStreet places trees, seats and garlands by
    /// it too. The shop bays of 3.2 and the spacing of the street lamps are plain numbers and do
    /// not follow a change here.
    /// </summary>
    public const float Width = 13.7f;
    private const float Depth = 12, FloorHeight = 3.2f, ShopHeight = 4.2f;
    private static readonly string[] Names = ["Café Meridian", "Lumo", "Brass & Oak", "Noodle Post", "Atelier 9", "Velora", "Bakery", "Kino Astra", "Records",
        "Tea House", "Pergola", "Spindle"];
    private static readonly string[] Awnings = ["#B5382C", "#2F6B5E", "#C98A22", "#34567E", "#7C3F62"];

    public static void Build(SceneObject street, Random random)
    {
        Color[] walls = [Color.Hex("#D8BE9E"), Color.Hex("#BF8068"), Color.Hex("#E2D8C6"), Color.Hex("#A3B0B4"), Color.Hex("#C4AE94"), Color.Hex("#9DA88F"),
            Color.Hex("#D9B7A0")];
        var facade = new Material("Lit") { Name = "Facade" }.Set("_MainTex", GalleryPictures.Facade()).Set("_EmissionMap", GalleryPictures.LitWindows())
            .Set("_EmissionColor", Color.Hex("#FFC98A")).Set("_ByNight", 1);
        var goods = GalleryPictures.ShopWindows();
        var window = new Material("Lit") { Name = "Shop window" }.Set("_Color", Color.Hex("#8C8C8C")).Set("_MainTex", goods).Set("_EmissionMap", goods)
            .Set("_EmissionColor", Color.Hex("#FFE2BC")).Set("_ByNight", 0.8f).Set("_Smoothness", 0.85f);
        // The loop below reads Pools, which is set in OnWake, so the component has to be awake by
        // the time Add returns.
        var glow = new SceneObject("Glow", street).Add<GalleryNightGlow>();
        var pool = Shapes.Plane(Width * 0.92f, 5.2f);
        // Index 0 stands for two floors and index 3 for five, here and in tops. One number must
        // pick both, or the roof would not meet the walls.
        var bodies = Enumerable.Range(2, 4).Select(floors => GalleryModel.Of((facade, Walls(floors)))).ToArray();
        var tops = Enumerable.Range(2, 4).Select(floors => GalleryModel.Of(clay => Top(clay, floors))).ToArray();
        var shops = Awnings.Select((color, i) => GalleryModel.Of(clay => Shop(clay, color, i), name => name == "Glass" ? window : null)).ToArray();
        for (var i = 0; i < 60; i++)
        {
            // Even numbers give side -1 and odd ones 1, and each pair shares its z: houses 0 and 1
            // face each other at -14.5 * 13.7 = -198.65.
            var (size, side) = (random.Next(4), i % 2 * 2 - 1);
            var front = new Vector3(side * 12.4f, 0, (i / 2 - 14.5f) * Width);
            var turn = -side * 90;
            bodies[size].Put(street, "House", front, turn).Tint = walls[random.Next(walls.Length)];
            tops[size].Put(street, "Top", front, turn);
            var shop = random.Next(shops.Length);
            shops[shop].Put(street, "Shop", front, turn);
            // The pool is 5.2 deep and centred 2.75 before the front, so it starts 0.15 from the
            // wall. At 0.13 it lies just above the slabs, which are at 0.115.
            Stagecraft.Put(glow.Pools, "Spill", pool, glow.Material, front + new Vector3(-side * 2.75f, 0.13f, 0),
                Shadows.Off).Transform.LocalAngles = new Vector3(0, turn + 180, 0);
            // Steps of 5 through 12 names reach all of them before one returns. Even i only meets
            // even places and odd i odd ones, so the two sides of the street share no name.
            Sign(street, Names[i * 5 % Names.Length], front + new Vector3(-side * 0.36f, 3.52f, 0), turn);
        }
    }

    private static void Sign(SceneObject street, string name, Vector3 place, float turn)
    {
        var sign = new SceneObject("Sign", street);
        sign.Transform.LocalPosition = place;
        sign.Transform.LocalAngles = new Vector3(0, turn + 180, 0);
        sign.Add<Text3D>(text => (text.Text, text.Size, text.Color) = (name, 0.34f, Color.Hex("#FFF2D8"))).Levels = [new DetailLevel(70, null)];
    }

    /// <summary>The front from the shop upwards, and the other walls from the ground. Their picture holds four floors with four windows each.</summary>
    private static Mesh Walls(int floors)
    {
        var page = new MeshPage();
        // Walls stay 0.02 inside the plot on either side, so that those of neighbours do not lie
        // in one plane and flicker.
        var (half, bottom, top) = (Width / 2 - 0.02f, 0f, ShopHeight + floors * FloorHeight);
        (Vector3 From, Vector3 To)[] sides = [(new(half, 0, 0), new(-half, 0, 0)), (new(-half, 0, 0), new(-half, 0, -Depth)),
            (new(-half, 0, -Depth), new(half, 0, -Depth)), (new(half, 0, -Depth), new(half, 0, 0))];
        foreach (var (from, to) in sides)
        {
            var normal = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, from - to)) * -1;
            // The foot of a wall is darker: less of the sky reaches it.
            var (low, high) = (new Color(0.72f, 0.72f, 0.74f), Color.White);
            // The shop hides the foot of the front.
            if (normal.Z < 0.5f)
                page.Quad(Corner(from, bottom, 0, low), Corner(from, ShopHeight, 0, high), Corner(to, ShopHeight, 1, high), Corner(to, bottom, 1, low));
            page.Quad(Corner(from, ShopHeight, 0, high), Corner(from, top, 0, high), Corner(to, top, 1, high), Corner(to, ShopHeight, 1, high));

            // The height above the shop is divided by four floors, so the picture repeats on
            // higher houses: the top of five floors gets -16 / 12.8 = -1.25. The shop's upper edge
            // is 0, which keeps windows in step with floors.
            int Corner(Vector3 at, float up, float along, Color color) =>
                page.Corner(at with { Y = up }, normal, new Vector2(along, -(up - ShopHeight) / (FloorHeight * 4)), color);
        }
        return page.ToMesh();
    }

    private static void Top(Clay clay, int floors)
    {
        var top = ShopHeight + floors * FloorHeight;
        // The slab starts 0.02 below the top of the walls and hides their open end. It juts out
        // 0.575 at the front but only 0.175 at the back.
        clay.Box("#E6DDCC", new Vector3(0, top + 0.12f, -Depth / 2 + 0.2f), new Vector3(Width, 0.28f, Depth + 0.75f))
            .Box("#D3C8B4", new Vector3(0, top - 0.16f, 0.12f), new Vector3(Width, 0.3f, 0.3f))
            .Box("#5E5650", new Vector3(0, top + 0.55f, -Depth / 2), new Vector3(Width - 0.7f, 0.7f, Depth - 0.6f))
            .Box("#8B6C5A", new Vector3(3.5f, top + 1.5f, -5), new Vector3(0.9f, 1.7f, 0.6f))
            .Box("#7A736C", new Vector3(-3, top + 1.3f, -7), new Vector3(2.2f, 0.9f, 1.5f));
    }

    private static void Shop(Clay clay, string color, int kind)
    {
        clay.Box("#3E3833", new Vector3(0, 0.25f, 0.1f), new Vector3(Width, 0.5f, 0.24f))
            .Box("#2E3436", new Vector3(0, 3.24f, 0.06f), new Vector3(Width, 0.34f, 0.1f))
            .Box("#252A2C", new Vector3(0, 3.68f, 0.16f), new Vector3(Width - 0.02f, 0.72f, 0.3f))
            .Box("#E2D8C6", new Vector3(0, 4.12f, 0.2f), new Vector3(Width, 0.16f, 0.42f));
        // There are five kinds but four bays, so kind 4 has its door in the same bay as kind 0,
        // and the same goods.
        var door = kind % 4;
        for (var i = 0; i < 5; i++) clay.Box("#4A443E", new Vector3((i - 2) * 3.2f, 2, 0.14f), new Vector3(i is 0 or 4 ? 0.9f : 0.26f, 3.3f, 0.2f));
        // Of names the material for what is added after it: this dark panel is still plain, the
        // panes that follow are glass, and the awnings are plain again.
        clay.Box("#2E3436", new Vector3((door - 1.5f) * 3.2f, 1.8f, 0.05f), new Vector3(3.2f, 2.8f, 0.1f)).Of("Glass");
        for (var i = 0; i < 4; i++)
            if (i != door) clay.Add(Pane(2.96f, 2.65f, kind, i), Matrix4x4.CreateTranslation((i - 1.5f) * 3.2f, 1.85f, 0.12f), "#FFFFFF");
        clay.Add(Pane(1.2f, 2.3f, kind, 2), Matrix4x4.CreateTranslation((door - 1.5f) * 3.2f, 1.35f, 0.12f), "#FFFFFF").Of("Plain");
        // Striped awnings hang over the windows.
        for (var i = 0; i < 4; i++)
        {
            if (i == door) continue;
            for (var stripe = 0; stripe < 6; stripe++)
                clay.Box(stripe % 2 == 0 ? color : "#EFE6D6", new Vector3((i - 1.5f) * 3.2f - 1.25f + stripe * 0.5f, 3.02f, 0.75f),
                    new Vector3(0.5f, 0.04f, 1.25f), 0, 24);
        }
    }

    /// <summary>An upright pane that faces along z.</summary>
    private static Mesh Pane(float width, float height, int kind, int number)
    {
        var quad = Shapes.Quad(width, height);
        // Mirroring x reverses the winding, so the visible side turns to +z, and the normals have
        // to be set to match.
        for (var i = 0; i < 4; i++) (quad.Positions[i], quad.Normals[i]) = (quad.Positions[i] with { X = -quad.Positions[i].X }, Vector3.UnitZ);
        // One kind of goods for each shop, and another part of the shelves in every window.
        for (var i = 0; i < 4; i++) quad.Uv[i] = new Vector2(number * 0.31f + quad.Uv[i].X * width / 6, (kind % 4 + 0.02f + quad.Uv[i].Y * 0.96f) / 4);
        return quad;
    }
}

/// <summary>The light that shop windows throw onto the pavement after sunset.</summary>
public sealed class GalleryNightGlow : Component
{
    internal Material Material { get; } = new Material("Unlit/Additive") { Name = "Spill" }.Set("_MainTex", GalleryPictures.Spill());

    internal SceneObject Pools { get; private set; } = null!;

    protected override void OnWake() => Pools = new SceneObject("Pools", Object);

    protected override void OnFrame()
    {
        // By day the whole group is switched off, so that no invisible pools are drawn.
        Pools.Active = Sky.Current.Night > 0;
        Material.Set("_Color", Color.White * (Sky.Current.Night * 0.32f));
    }
}
