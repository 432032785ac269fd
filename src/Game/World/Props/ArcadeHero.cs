using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Props;

/// <summary>A racer out of an old game: a flat picture with coarse pixels, and another one for each side from which he is seen.</summary>
[OnMaps("arcade hero", GameType.FreeRoam)]
public sealed class ArcadeHeroDesign : MapThing
{
    private const float Podium = 1.5f, Width = 2.4f, Height = 3.6f, Sight = 200;

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "BallStand").Levels = [new DetailLevel(Sight, null)];
        thing.Add<BoxCollider>(static box => (box.Size, box.Center) = (new Vector3(1.9f, Podium, 1.9f), new Vector3(0, Podium / 2, 0)));
        var picture = new SceneObject("Picture", thing);
        picture.Transform.LocalPosition = Vector3.UnitY * (Podium + Height / 2);
        var drawn = picture.Add<MeshRenderer>(static drawn => (drawn.Mesh, drawn.Material, drawn.Shadows, drawn.Levels) =
            (Shapes.Quad(Width, Height), new Material("Unlit/Transparent") { Name = "Arcade hero" }, Shadows.Off, [new DetailLevel(Sight, null)]));
        thing.Add<SetSpriteByCameraAngle>(hero => (hero.SpriteRenderer, hero.Sprites) =
            (drawn, [.. Enumerable.Range(0, 5).Select(static side => Assets.Load<Texture>($"Screens/Hero{side}")).OfType<Texture>()]));
    }
}

/// <summary>Turns a flat picture to the viewer, and shows the drawing for the side from which he looks.</summary>
public sealed class SetSpriteByCameraAngle : Component
{
    private int _currentSpriteIndex = -1;

    public MeshRenderer SpriteRenderer { get; set; } = null!;

    /// <summary>From the front round the right side to the back. The left side is their mirror image.</summary>
    public IReadOnlyList<Texture> Sprites { get; set; } = [];

    /// <summary>Which of the drawings a viewer sees, and whether it is mirrored.</summary>
    /// <param name="viewer">His place as seen from the thing.</param>
    /// <param name="drawings">How many there are.</param>
    public static (int Drawing, bool IsMirrored) For(Vector3 viewer, int drawings)
    {
        var share = MathF.Abs(MathF.Atan2(viewer.X, viewer.Z)) / MathF.PI;
        return (Math.Min((int)(share * drawings), drawings - 1), viewer.X <= 0);
    }

    protected override void OnFrame()
    {
        if (Sprites.Count == 0 || Camera.Main is not { } camera) return;
        var toCamera = (camera.Transform.Position - Transform.Position) with { Y = 0 };
        if (toCamera.LengthSquared() < 0.01f) return;
        var (drawing, isMirrored) = For(Transform.PointToLocal(camera.Transform.Position), Sprites.Count);
        var picture = SpriteRenderer.Transform;
        // A flat shape is seen from behind, so it looks away from the viewer.
        picture.Rotation = Maths.LookRotation(-toCamera);
        picture.LocalScale = new Vector3(isMirrored ? -1 : 1, 1, 1);
        if (drawing == _currentSpriteIndex) return;
        _currentSpriteIndex = drawing;
        SpriteRenderer.Material!.Set("_MainTex", Sprites[drawing]);
    }
}
