using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

// What stands for a car while it is being built.
public sealed partial class CarSkin
{
    private const float SettleSeconds = 1;

    /// <summary>Later, it also stands for the built car from afar, if that has no plain twin.</summary>
    private MeshRenderer? placeholder;

    /// <summary>Shows a plain body in the owner's colour until the car is built.</summary>
    public void CreatePlaceholderMesh()
    {
        var part = AssetsLoader.LoadAsset<TuningPart>(CarConfig.PlaceholderPath);
        if (part is not { OtherMeshes.Length: > 0 } || placeholder is not null) return;
        var look = Room?.Owner is { } owner ? CarLook.Of(owner.Properties, CarName) : Look;
        placeholder = new SceneObject("Placeholder", Object) { Layer = GameLayers.CarOther }.Add<MeshRenderer>(drawn =>
        {
            drawn.Mesh = part.OtherMeshes[0];
            drawn.Material = part.OtherMeshesMaterials[0].Copy().Set("_Color", look.Paint.Color);
        });
        if (!IsRemote) return;
        // Another player's car has to come to its place first.
        placeholder.Enabled = false;
        StartRoutine(ShowSettled());
    }

    public void SetPlaceholderEnabled(bool state)
    {
        if (placeholder is not null) placeholder.Enabled = state;
    }

    private IEnumerator ShowSettled()
    {
        while (Room is { IsInitialized: false }) yield return null;
        yield return Wait.Seconds(SettleSeconds);
        if (body is null) SetPlaceholderEnabled(true);
    }
}
