/*
 * A second camera draws only the occluder layer, over black, into a texture that shaders read as a
 * global. The first use of Instance creates the component; OnWake then takes that layer from the
 * source camera and builds the mask camera, switched off. SetActive switches the camera and the
 * global amount together, and while the camera runs, OnViewFrame keeps its view equal to the
 * source's.
 */
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Looks;

/// <summary>
/// Draws the shapes that hide outlines into a picture of half the window's size, which the outlines' shader looks up. So a zombie's own car hides the
/// marks of those behind it; no other game uses this.
/// </summary>
public sealed class CarOutlineMaskRenderer : Component
{
    private const int MaskLayerIndex = GameLayers.OutlineOccluder;
    private static readonly int MaskTexId = Material.Id("_CarOutlineMask"), MaskAmountId = Material.Id("_CarOutlineMaskAmount");
    private static CarOutlineMaskRenderer? _instance;

    private RenderTexture? _renderTexture;
    private Camera? _maskCamera;
    private Camera? _sourceCamera;

    /// <summary>
    /// OnWake fills the field, not this getter. Once the component is destroyed, the next use makes
    /// a new one.
    /// </summary>
    public static CarOutlineMaskRenderer Instance =>
        _instance.Alive() ?? new SceneObject(nameof(CarOutlineMaskRenderer)).Add<CarOutlineMaskRenderer>();

    public void SetActive(bool isActive)
    {
        Log.Info($"[CarOutlineMask] SetActive({isActive}) camera={_maskCamera is not null}");
        if (_maskCamera is not null) _maskCamera.Enabled = isActive;
        Material.Global.Set(MaskAmountId, isActive ? 1 : 0);
    }

    protected override void OnWake()
    {
        _instance = this;
        Material.Global.Set(MaskAmountId, 0);
        _sourceCamera = Tarvo_Camera.Instance?.Object.FirstInChildren<Camera>(hidden: true) ?? Camera.Main;
        if (_sourceCamera is null)
        {
            Log.Warn("[CarOutlineMask] source camera missing");
            return;
        }
        // Clears this one bit, or the occluders would show in the normal picture too.
        _sourceCamera.Mask &= ~(1 << MaskLayerIndex);
        _maskCamera = new SceneObject("CarOutlineMaskCamera", Object).Add<Camera>(camera =>
        {
            (camera.Mask, camera.Clear, camera.BackColor) = (1 << MaskLayerIndex, ClearMode.Color, Color.Black);
            (camera.Order, camera.HasEffects, camera.HasShadows, camera.Enabled) = (_sourceCamera.Order - 10, false, false, false);
            camera.Target = EnsureTexture();
        });
    }

    protected override void OnViewFrame()
    {
        if (_maskCamera.Alive() is not { Running: true } mask || _sourceCamera.Alive() is not { } source) return;
        // Set anew each frame, because a change of window size releases the old texture and makes
        // another.
        mask.Target = EnsureTexture();
        // Pose and lens must both match, so that a place in the mask is the same place on the
        // screen.
        mask.Transform.SetPose(source.Transform.Position, source.Transform.Rotation);
        (mask.FieldOfView, mask.Near, mask.Far, mask.Aspect) = (source.FieldOfView, source.Near, source.Far, source.Aspect);
        (mask.Orthographic, mask.HalfHeight) = (source.Orthographic, source.HalfHeight);
    }

    protected override void OnDestroyed()
    {
        _renderTexture?.Release();
        // Globals outlive the component, so shaders would keep the released texture.
        Material.Global.Set(MaskTexId, (Texture?)null).Set(MaskAmountId, 0);
    }

    /// <summary>Half the window; never less than two pixels.</summary>
    internal static (int Width, int Height) SizeFor(int width, int height) => (Half(width), Half(height));

    /// <summary>
    /// Whole division: 1081 gives 540, and 0 to 5 give 2.
    /// </summary>
    private static int Half(int side) => Math.Max(2, side / 2);

    private RenderTexture EnsureTexture()
    {
        var (width, height) = SizeFor(Screen.Width, Screen.Height);
        // Halves are compared, so going from 1080 to 1081 keeps the texture.
        if (_renderTexture is { } known && known.Width == width && known.Height == height) return known;
        _renderTexture?.Release();
        _renderTexture = new RenderTexture(width, height) { Name = "CarOutlineMask" };
        Material.Global.Set(MaskTexId, _renderTexture);
        return _renderTexture;
    }
}
