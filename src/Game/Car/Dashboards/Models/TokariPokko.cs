using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>The small van has needles only. Somebody has left its driver a note.</summary>
public sealed class TokariPokko : Cluster
{
    protected override Component[] Design()
    {
        var note = Screen(Color.Hex("#FFE46B"), 3, Color.Hex("#F5D23F"), 118, 92, -410, 128);
        note.Transform.LocalRotation = Maths.AxisAngle(Vector3.UnitZ, 6);
        var word = Word("more nitro!", 20, 0, 6, Color.Hex("#4A3B10"));
        word.Transform.SetParent(note.Transform, keepWorld: false);
        return [note];
    }
}
