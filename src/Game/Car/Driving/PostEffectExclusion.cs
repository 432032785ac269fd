namespace Orvo.Game.Car.Driving;

/// <summary>Keeps a camera's effects away from chosen things: a second camera draws them over the finished picture.</summary>
/// <param name="ignoreLayer">The layer that the things are in meanwhile; the first camera does not draw it.</param>
public sealed class PostEffectExclusion(Camera effectRenderer, int ignoreLayer)
{
    private const string HiddenCameraRenderer = "HiddenRenderer";
    // How far the second camera comes after the first in the order of drawing.
    private const int Later = 25;

    // The chosen things, and the layer in which each of them was.
    private readonly Dictionary<SceneObject, int> ignored = [];
    private Camera? ignoredRenderer;

    /// <summary>The object itself, without what hangs below it.</summary>
    public void Exclude(SceneObject target)
    {
        if (ignored.ContainsKey(target))
        {
            Log.Warn($"{target} is already ignore posteffects");
            return;
        }
        ignored[target] = target.Layer;
        target.Layer = ignoreLayer;
        ShowSecondCamera();
    }

    public void ReturnIncluding(SceneObject target)
    {
        if (!ignored.Remove(target, out var layer)) Log.Warn($"{target} is not in ignored list yet");
        else if (!target.IsDestroyed) target.Layer = layer;
        foreach (var gone in ignored.Keys.Where(static thing => thing.IsDestroyed).ToArray()) ignored.Remove(gone);
        // The second camera has nothing left to draw.
        if (ignored.Count == 0 && ignoredRenderer.Alive() is { } idle) idle.Object.Active = false;
    }

    private void ShowSecondCamera()
    {
        if (ignoredRenderer.Alive() is null)
        {
            effectRenderer.Mask &= ~(1 << ignoreLayer);
            ignoredRenderer = new SceneObject(HiddenCameraRenderer, effectRenderer.Object).Add<Camera>(made =>
            {
                (made.Order, made.Mask) = (effectRenderer.Order + Later, 1 << ignoreLayer);
                (made.Clear, made.HasEffects, made.HasShadows) = (ClearMode.Nothing, false, false);
            });
            ignoredRenderer.Object.Add<SameView>(same => same.Of = effectRenderer);
        }
        ignoredRenderer!.Object.Active = true;
    }

    /// <summary>Looks through the same lens as another camera.</summary>
    private sealed class SameView : Component
    {
        public Camera Of { get; set; } = null!;

        protected override void OnViewFrame()
        {
            var own = Object.Get<Camera>()!;
            (own.FieldOfView, own.Near, own.Far, own.Enabled) = (Of.FieldOfView, Of.Near, Of.Far, Of.Enabled);
        }
    }
}
