/*
 * Lays out a face of labels alone: Design assigns the figures to the fields of Cluster and returns
 * them with their captions. It overrides no setter and makes no gauge, so the figures depend on
 * the base class for their updates.
 */
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>A track car shows figures and nothing that moves.</summary>
public sealed class ElleryKestrel : Cluster
{
    protected override Component[] Design()
    {
        var (lime, white) = (Color.Hex("#C8F04A"), Color.Hex("#F2F5EA"));
        // An assignment yields its value, so each figure enters its field and the list in one
        // step.
        return
        [
            Screen(Color.Hex("#0C0F08"), 8, Color.Hex("#141A0C")), Screen(lime, 0, width: 1000, height: 8, y: 92),
            Word("REV", 26, -410, 146, lime), Rpm = Number(92, -250, 144, white), Gear = Number(150, 0, 4, lime, "N"),
            Speed = Number(170, -300, -40, white), SpeedUnits = Word("", 30, -300, -134, lime), DriveMode = Word("", 46, 330, 146, white),
            Word("HEAT", 24, 200, 40, lime), Temperature = Number(54, 380, 40, white), Word("NITRO", 24, 200, -24, lime), Nos = Number(54, 380, -24, white),
            Word("OIL", 24, 200, -88, lime), Oil = Number(54, 380, -88, white), Word("KM", 24, 200, -150, lime), Kilometres = Number(54, 380, -150, white),
        ];
    }
}
