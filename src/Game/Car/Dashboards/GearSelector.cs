using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Dashboards;

/// <summary>The lever of an automatic gearbox: P R N D, of which one is lit.</summary>
public sealed class GearSelector : Component
{
    // Kilometres an hour up to which the car counts as standing.
    private const float Standing = 0.05f;
    private const string Gears = "PRND";

    private readonly Image[] lit = new Image[Gears.Length];

    /// <summary>Which letter stands for a gear. A car that stands with a forward gear in counts as parked.</summary>
    public static char Letter(string gear, float speed) => gear is "R" or "N" ? gear[0] : speed <= Standing ? 'P' : 'D';

    public void Show(string gear, float speed)
    {
        var letter = Letter(gear, speed);
        for (var i = 0; i < lit.Length; i++) lit[i].Object.Active = Gears[i] == letter;
    }

    internal static GearSelector Make(float x, float y, Color color, Color off, float step = 62)
    {
        var made = New<GearSelector>("gears").Size(step * Gears.Length, step).Pin(Place.Middle, x, y);
        for (var i = 0; i < Gears.Length; i++)
        {
            var at = (i - 1.5f) * step;
            made.Holds(
                Title($"{Gears[i]}", 44, off, Align.Middle).Pin(Place.Middle, at),
                made.lit[i] = Shape(color, 8, $"{Gears[i]}").Size(step - 8, step - 4).Pin(Place.Middle, at)
                    .Holds(Title($"{Gears[i]}", 50, Theme.Ink, Align.Middle).Pin(Place.Middle)));
        }
        return made;
    }
}
