namespace Orvo.Game.Car.VFXControllers;

/// <summary>A coloured outline, by which teams tell their cars apart.</summary>
public sealed class OutlineFill : VFXController
{
    private const string Tint = "_Color";

    private Color _last = new(1, 0, 0);
    private bool _wasEnabled;
    private IDisposable? _timer;

    /// <summary>Hidden by what stands before the car, and seen through everything.</summary>
    public Material _outlineFill = new("Outline");
    public Material _outlineOverlay = new("Outline/OverAll");

    public override void SetActive(bool isActive)
    {
        if (Initialized) base.SetActive(isActive);
    }

    public void SetColor(Color color) => Skin.Material!.Set(Tint, color);

    public void SetOverlayActive(bool overlay)
    {
        var color = Skin.Material!.GetColor(Tint);
        Skin.Material = overlay ? _outlineOverlay : _outlineFill;
        SetColor(color);
    }

    /// <summary>Shows a colour for some seconds, and then what was there before.</summary>
    public void ShowTemporaryColor(Color color, float time)
    {
        if (_timer is not null) Restore();
        (_wasEnabled, _last) = (Object.Active, Skin.Material!.GetColor(Tint));
        SetActive(true);
        SetColor(color);
        _timer = CarVFX.After(time, () =>
        {
            Log.Info("Temporary color complete");
            Restore();
        });
    }

    private void Restore()
    {
        _timer?.Dispose();
        _timer = null;
        SetColor(_last);
        if (!_wasEnabled) SetActive(false);
    }
}
