/*
 * Design builds the face and returns its parts, keeping two of them in fields for later. SetRPM
 * then slides the marker along the bar, and SetSpeed copies the figure into its reflection. Both
 * setters use what Design assigns, so Design has to run before either of them.
 */
using Orvo.Engine.Ui;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>A marker moves along the bar of revolutions, and the speed has a reflection below it.</summary>
public sealed class BrannockLongspur : Cluster
{
    // From the middle of the bar to either end.
    private const float MarkerReach = 217;

    private Transform marker = null!;
    private Label mirrored = null!;

    public override void SetSpeed(float value)
    {
        base.SetSpeed(value);
        // Copied after the base call, so the reflection gets the text that Speed holds once the
        // base class has dealt with the value.
        mirrored.Text = Speed!.Text;
    }

    public override void SetRPM(float value)
    {
        base.SetRPM(value);
        // 0 puts the marker at -217, 4500 at 0 and 9000 at 217, and the clamp keeps it on the bar
        // beyond that. The 9000 repeats the range of the gauge in Design, so the two have to
        // change together.
        marker.LocalPosition = new Vector3(-MarkerReach + 2 * MarkerReach * Math.Clamp(value / 9000, 0, 1), 0, 0);
    }

    protected override Component[] Design()
    {
        var (white, blue) = (Color.Hex("#F0F6FF"), Color.Hex("#3D7BFF"));
        var tach = Bar(2 * MarkerReach, 26, blue, 0, 140, Color.Hex("#FF4545"));
        RpmGauges = [new Gauge(9000) { Bar = tach }];
        var (nitro, heat) = (Bar(180, 16, blue, -370, 40), Bar(180, 16, Color.Hex("#FF4545"), 370, 40));
        (NosGauges, TemperatureGauges) = ([new Gauge { Bar = nitro }], [new Gauge { Bar = heat }]);
        var rider = Screen(white, 3, width: 8, height: 48);
        marker = rider.Transform;
        // The bar holds the marker, so its position counts from the middle of the bar and the list
        // below leaves it out.
        tach.Holds(rider);
        mirrored = Number(190, 0, -142, white.WithAlpha(0.1f));
        // The negative height turns the figures upside down, and the half squashes them.
        mirrored.Transform.LocalScale = new Vector3(1, -0.5f, 1);
        return
        [
            Screen(Color.Hex("#0A1020"), 24, Color.Hex("#060A14")),
            tach, Rpm = Number(40, 300, 140, white), mirrored, Speed = Number(190, 0, 14, white), SpeedUnits = Word("", 28, 150, -48, blue),
            Gear = Number(96, -170, -8, blue, "N"),
            nitro, Nos = Number(50, -400, 86, white), Word("NITRO", 22, -320, 80), heat, Temperature = Number(50, 400, 86, white), Word("HEAT", 22, 320, 80),
            DriveMode = Word("", 34, -370, -110, white), Distance = Number(44, 350, -110, white), DistanceUnits = Word("", 24, 440, -114),
        ];
    }
}
