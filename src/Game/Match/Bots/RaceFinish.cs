using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Bots;

/// <summary>One row of the training race's final table.</summary>
public readonly record struct TrainingResult(string Name, bool IsPlayer, float Time);

/// <summary>Notes who crosses the line when. The race ends when the player does, so for all who are still under way a time is made up.</summary>
public sealed class RaceFinish
{
    private readonly List<(LerpCar Car, float Time)> finished = [];

    public int Count => finished.Count;

    public void Note(LerpCar car, float time) => finished.Add((car, time));

    /// <summary>Drivers still under way finish in their present order, one to three seconds apart.</summary>
    public List<TrainingResult> Results(IEnumerable<LerpCar> cars, float time)
    {
        var rows = finished.ConvertAll(static entry => Row(entry.Car, entry.Time));
        foreach (var car in cars)
            if (!finished.Exists(entry => entry.Car == car)) rows.Add(Row(car, time += Draw.Float(1, 3)));
        return rows;
    }

    private static TrainingResult Row(LerpCar car, float time) => new(car.BotDataInstance!.nameBot, IsPlayer: car.botsId == 0, time);
}
