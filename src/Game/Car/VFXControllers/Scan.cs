namespace Orvo.Game.Car.VFXControllers;

/// <summary>A plane of light that sweeps over the car with its scanner.</summary>
public sealed class Scan : VFXController
{
    private Transform? scannerTransform;

    /// <summary>The plane of light stands at right angles to the scanner's forward direction.</summary>
    public void SetScannerTransform(Transform scanner) => scannerTransform = scanner;

    public void SetColor(Color color) => Skin.Material!.Set("_Color", color);

    protected override void OnFrame()
    {
        if (scannerTransform is null || scannerTransform.Object.IsDestroyed) return;
        var normal = scannerTransform.Forward;
        Skin.Material!.Set("_Plane", new Vector4(normal, -Vector3.Dot(normal, scannerTransform.Position)));
    }
}

/// <summary>What a scanner found, told by a colour over the whole car.</summary>
public sealed class ScanCompleted : VFXController
{
    public void SetColor(Color color) => Skin.Material!.Set("_Color", color);
}
