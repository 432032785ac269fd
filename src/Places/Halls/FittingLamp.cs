using Orvo.Game.People.Fitting;

namespace Orvo.Places.Halls;

/// <summary>Lights the place where the player is dressed. It goes out as he walks to his car, where he would stand inside the lamp.</summary>
internal sealed class FittingLamp : Component
{
    public Light Light { get; set; } = null!;
    public float Strength { get; set; }

    protected override void OnFrame()
    {
        var distance = CharacterShopController.Instance?.Avatar?.Transform.LocalPosition.Length() ?? 0;
        Light.Strength = Strength * (1 - Maths.Smooth(distance));
    }
}
