using Orvo.Game.People.Fitting;

namespace Orvo.Places.Halls;

/// <summary>Lights the place where the player is dressed. It goes out as he leaves for his car: there he would stand in the lamp.</summary>
internal sealed class FittingLamp : Component
{
    public Light Light { get; set; } = null!;
    public float Strength { get; set; }

    protected override void OnFrame()
    {
        var way = CharacterShopController.Instance?.Avatar?.Transform.LocalPosition.Length() ?? 0;
        Light.Strength = Strength * (1 - Maths.Smooth(way));
    }
}
