namespace Orvo.Game.Car.Looks;

/// <summary>
/// Films the road behind the car in which the player sits, for all of its mirrors. At low detail, which leaves no time for a second picture, the
/// glass draws a plain road that runs away behind him.
/// </summary>
internal sealed class RearView : Component
{
    private const int Width = 512, Height = 128, FramesApart = 3;

    /// <summary>How far the picture reaches to either side, as a share of the way back.</summary>
    private const float Reach = 0.62f;

    // Metres: how far the camera sees, and after how many the pattern of the plain road repeats.
    private const float Sight = 260, Dash = 12;

    private Camera eye = null!;
    private RenderTexture? picture;
    // Of the plain road: where the tail was a frame ago, and how many metres of the pattern have run by.
    private Vector3 before;
    private float way;
    private int frame;

    /// <summary>What all mirrors are made of: there is one driver's seat to look from.</summary>
    public static Material Glass { get; } = new Material("Car/Mirror") { Name = "Mirrors" }.Set("_Reach", new Vector4(Reach, Reach * Height / Width, 0, 0));

    /// <summary>Where a direction appears in the picture. It leads so far to the right and up for every metre back.</summary>
    public static Vector2 At(float right, float up) => new(0.5f - right / (2 * Reach), 0.5f - up * Width / (2 * Reach * Height));

    /// <param name="tail">The end of the car, at the height of the driver's eye.</param>
    public static SceneObject Add(SceneObject car, Vector3 tail)
    {
        var thing = new SceneObject("Rear view", car) { Active = false };
        thing.Transform.SetLocalPose(tail, Maths.FromAngles(1, 180, 0));
        thing.Add<RearView>();
        return thing;
    }

    protected override void OnWake() => eye = Object.Add<Camera>(static camera =>
        (camera.Enabled, camera.HasEffects, camera.HasShadows, camera.Far, camera.FieldOfView) =
            (false, false, false, Sight, 2 * MathF.Atan(Reach * Height / Width) * Maths.ToDegrees));

    protected override void OnLateFrame()
    {
        if (Quality.Detail > 1) Film();
        else RunPlainRoad();
    }

    protected override void OnDisabled() => Drop();

    private void Film()
    {
        eye.Target = picture ??= new RenderTexture(Width, Height);
        // All cars share the glass: the one that the player has just left may have cleared it.
        Glass.Set("_MainTex", picture);
        eye.Enabled = frame++ % FramesApart == 0;
    }

    private void RunPlainRoad()
    {
        if (picture is not null) Drop();
        var place = Transform.Position;
        way = (way - Vector3.Dot(place - before, Transform.Forward)) % Dash;
        before = place;
        Glass.Set("_Way", way / Dash);
    }

    private void Drop()
    {
        eye.Enabled = false;
        (eye.Target, frame) = (null, 0);
        Glass.Set("_MainTex", (Texture?)null);
        picture?.Dispose();
        picture = null;
    }
}
