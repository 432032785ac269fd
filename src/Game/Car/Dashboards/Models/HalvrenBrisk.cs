using Orvo.Game.Data;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>Two rows of light run the whole width: nitro above, revolutions below.</summary>
public sealed class HalvrenBrisk : Cluster
{
    private Material bars = null!;

    public override void SetNos(float percentage) => bars.Set("_TopBarProgress", percentage);
    public override void SetRPM(float value) => bars.Set("_BottomBarProgress", Math.Clamp(value / 6300, 0, 1));

    protected override Component[] Design()
    {
        bars = Light(Face, "Cabin/TwinBars", new Vector2(900, 110), new Vector2(0, 116)).Set("_OtherColor", Color.Hex("#47B8FF"))
            .Set("_Color", Color.Hex("#FFFFFF")).Set("_Steps", 60);
        return
        [
            Screen(Color.Hex("#0B0E14"), 20, Color.Hex("#111826")),
            Speed = Number(210, -60, -68), SpeedUnits = Word("", 36, 160, -126, Color.Hex("#47B8FF")), Gear = Number(150, 330, -68, Color.Hex("#47B8FF"), "N"),
        ];
    }

    // In the garage the car is seen only from outside, and needs no instruments.
    protected override void OnInit()
    {
        base.OnInit();
        if (Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName) Object.Active = false;
    }
}
