using Orvo.Engine.Physics;
using Orvo.Game.Car.Looks;
using Orvo.Game.World.NPC;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What players put on their roofs: a sign, a surfboard, a face on a spring, a box, each in one of many pictures; and a ghost.</summary>
internal static class AccessoryAssets
{
    private const string Folder = "CommonParts/Accesories/";

    /// <summary>Pictures lie in an atlas of seven by seven, as <see cref="AccessoryPictures"/> draws it.</summary>
    private const float Cell = 1 / 7f;

    // How far the feet of short and long accessories reach from their middle, along the car. The long ones stand on two bars.
    private const float ShortReach = 0.08f, LongReach = 0.3f;

    // The surfboard and the box are the long ones.
    public static float ReachOf(int accessory) => accessory is 2 or 4 ? LongReach : ShortReach;

    public static void Register()
    {
        // Nothing, which is what a car starts with.
        Template.Register(Folder + 0, static _ => { });
        Template.Register(Folder + 1, static thing => Add(thing, AccessoryPictures.Signs, Sign.Value));
        Template.Register(Folder + 2, static thing => Add(thing, AccessoryPictures.Boards, Board.Value));
        Template.Register(Folder + 3, Wobbler);
        Template.Register(Folder + 4, static thing => Add(thing, AccessoryPictures.Boxes, Box.Value));
        Template.Register(Folder + 5, Ghost);
        AccessoryPictures.Register();
    }

    /// <summary>A thing in two meshes: what bears the picture, and what holds it.</summary>
    private sealed record Model(Mesh Picture, Mesh? Holder);

    private static readonly Lazy<Model> Sign = new(static () =>
    {
        var (width, height, depth) = (0.66f, 0.2f, 0.15f);
        var holder = new Solid();
        Bar(holder, 0, new Vector3(width + 0.03f, 0.037f, depth + 0.05f));
        holder.Add(Forms.Box(new Vector3(0, 0.05f + height, 0), new Vector3(width - 0.02f, 0.02f, depth * 0.7f), 0.008f), Swatch.Black);
        return new Model(Wrap(Forms.Box(new Vector3(0, 0.035f + height / 2, 0), new Vector3(width, height, depth), 0.03f, 2),
            // The picture can be read from the front and from behind.
            at => new Vector2(at.Z > 0 ? 0.5f - at.X / width : 0.5f + at.X / width, 1 - (at.Y - 0.035f) / height)), holder[Finish.Details]);
    });

    private static readonly Lazy<Model> Board = new(static () =>
    {
        const float Length = 1.9f, Width = 0.5f, Height = 0.13f;
        Vector2[] outline = [.. Enumerable.Range(0, 40).Select(static i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 40);
            // Pointed in front, blunt behind.
            return new Vector2(sin * Width / 2 * (1 - 0.22f * Math.Max(cos, 0)), cos * Length / 2);
        })];
        var holder = new Solid();
        const float Thick = 0.035f;
        foreach (var z in (ReadOnlySpan<float>)[-LongReach, LongReach])
        {
            Bar(holder, z, new Vector3(0.58f, Height, 0.06f));
            holder.Add(Forms.Box(new Vector3(0, Height + Thick, z), new Vector3(0.44f, 0.008f, 0.035f), 0.003f), Swatch.Amber);
        }
        holder.Add(Forms.Plate(new Vector3(0, Height + 0.002f, -0.7f), Vector3.UnitX, Vector3.UnitY,
            [new(-0.008f, 0), new(0.008f, 0), new(0.008f, -0.1f), new(-0.008f, -0.07f)], 0.12f), Swatch.Black);
        return new Model(Wrap(Forms.Plate(new Vector3(0, Height + Thick / 2, 0), Vector3.UnitX, Vector3.UnitZ, outline, Thick),
            static at => new Vector2(at.X / Width + 0.5f, 0.5f - at.Z / Length)), holder[Finish.Details]);
    });

    private static readonly Lazy<Model> Box = new(static () =>
    {
        const float Length = 1.25f, Width = 0.7f, Height = 0.27f, Foot = 0.07f;
        var holder = new Solid();
        foreach (var z in (ReadOnlySpan<float>)[-LongReach, LongReach]) Bar(holder, z, new Vector3(0.74f, Foot + 0.004f, 0.05f));
        holder.Add(Forms.Box(new Vector3(0, Foot + Height * 0.4f, 0), new Vector3(Width + 0.012f, 0.02f, Length + 0.012f), 0.008f), Swatch.Chrome);
        return new Model(Wrap(Forms.Box(new Vector3(0, Foot + Height / 2, 0), new Vector3(Width, Height, Length), 0.1f, 3),
            static at => new Vector2(at.X / Width + 0.5f, 0.5f - at.Z / Length)), holder[Finish.Details]);
    });

    private static readonly Lazy<Model> Head = new(static () =>
    {
        const float Radius = 0.15f;
        return new Model(Wrap(Forms.Lathe(new Vector3(0, 0, 0), Vector3.UnitY, [.. Enumerable.Range(0, 15).Select(static i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 14);
            return new Vector2(-cos * Radius, sin * Radius);
        })], 24, smooth: true), static at => new Vector2(at.Z > 0 ? 0.5f - at.X / Radius / 2 : 0.5f + at.X / Radius / 2, 0.5f - at.Y / Radius / 2)), null);
    });

    private static readonly Lazy<(Mesh Foot, Mesh Coil)> Spring = new(static () =>
    {
        var (foot, coil) = (new Solid(), new Solid());
        foot.Add(Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(-0.006f, 0.11f), new(0.03f, 0.09f), new(0.045f, 0.035f), new(0.045f, 0)], 20), Swatch.Black);
        coil.Add(Forms.Tube([.. Enumerable.Range(0, 61)
            .Select(static i => new Vector3(0.03f * MathF.Cos(i * 0.66f), i * 0.004f, 0.03f * MathF.Sin(i * 0.66f)))], 0.005f, 4), Swatch.Chrome);
        return (foot[Finish.Details]!, coil[Finish.Details]!);
    });

    /// <summary>
    /// A bar across the roof; size.Y is the height of its upper edge. Its feet stand near the middle, where all roofs are flat, and end above the
    /// lining.
    /// </summary>
    private static void Bar(Solid holder, float z, Vector3 size)
    {
        const float Apart = 0.2f, Sunk = 0.01f, Thick = 0.024f;
        var middle = size.Y - Thick / 2;
        holder.Add(Forms.Box(new Vector3(0, middle, z), size with { Y = Thick }, 0.01f), Swatch.Black);
        holder.Add(Forms.Box(new Vector3(Apart, (middle - Sunk) / 2, z), new Vector3(0.08f, middle + Sunk, size.Z * 0.9f), 0.01f).Both(), Swatch.Black);
    }

    private static void Add(SceneObject thing, AccessoryPictures pictures, Model model)
    {
        var shown = Show(thing, pictures, model.Picture);
        if (model.Holder is not null) thing.Add<MeshRenderer>(holder => (holder.Mesh, holder.Material) = (model.Holder, CarMaterials.Details));
        thing.Add<TexturedPart>(part => (part._material, part._meshRenderers) = (pictures.Material, [shown]));
    }

    // A head on a spring that nods whenever the car speeds up, brakes or turns.
    private static void Wobbler(SceneObject thing)
    {
        const float Rise = 0.03f, Neck = 0.24f;
        thing.Add<MeshRenderer>(static foot => (foot.Mesh, foot.Material) = (Spring.Value.Foot, CarMaterials.Details));
        var neck = new SceneObject("Neck", thing);
        neck.Transform.LocalPosition = new Vector3(0, Rise, 0);
        neck.Add<MeshRenderer>(static coil => (coil.Mesh, coil.Material) = (Spring.Value.Coil, CarMaterials.Details));
        var head = new SceneObject("Head", neck);
        head.Transform.LocalPosition = new Vector3(0, Neck + 0.13f, 0);
        var shown = Show(head, AccessoryPictures.Faces, Head.Value.Picture);
        thing.Add<TexturedPart>(part => (part._material, part._meshRenderers) = (AccessoryPictures.Faces.Material, [shown]));

        var target = new SceneObject("Target", thing);
        target.Transform.LocalPosition = new Vector3(0, 0.8f, 0);
        var mass = new SceneObject("Mass", target);
        mass.Add<Body>(static body => (body.Mass, body.UsesGravity) = (0.35f, false));
        thing.Add<Springy>(spring =>
        {
            (spring._springTarget, spring._springObj, spring._visualTransforms) = (target.Transform, mass.Transform, [neck.Transform]);
            (spring._startRotationOffset, spring._drag, spring._springForce) = (0.03f, 1.3f, 60);
        });
    }

    private static void Ghost(SceneObject thing)
    {
        var sheet = new SceneObject("Ghost", thing);
        sheet.Transform.LocalScale = new Vector3(0.27f);
        sheet.Add<MeshRenderer>(static drawn => (drawn.Mesh, drawn.Materials) = (Assets.Load<Mesh>("Party/Ghost"), NPCGhost.Sheet));
        thing.Add<GhostController>(ghost => ghost._visual = sheet.Transform);
    }

    private static SkinnedRenderer Show(SceneObject thing, AccessoryPictures pictures, Mesh mesh) =>
        new SceneObject("Picture", thing).Add<SkinnedRenderer>(shown => (shown.Mesh, shown.Material) = (mesh, pictures.Material));

    /// <summary>Lays the first picture of an atlas over a shape.</summary>
    private static Mesh Wrap(Patch patch, Func<Vector3, Vector2> uvAt)
    {
        var solid = new Solid();
        solid.Add(patch, Swatch.White);
        var mesh = solid[Finish.Details]!;
        // A little inside the cell, so that no neighbour shines through.
        mesh.Uv = [.. mesh.Positions.Select(at => Vector2.Clamp(uvAt(at), new Vector2(0.03f), new Vector2(0.97f)) * Cell)];
        return mesh;
    }
}
