using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Cars;

/// <summary>Who sits in a car of the training race, or flees in a chase, and how far he is. Number 0 is the player himself.</summary>
public sealed class BotDataInstance(int number, ConfiguringBots settings) : ICarBot
{
    /// <summary>The driver's number. It is no id of a network view: only the player's own car has one.</summary>
    public readonly int viewID = number;

    public event Action<int>? CurrentWaypointChanged;

    public string nameBot => viewID == 0 ? Identity.Now.DisplayName ?? LocalizationService.Instance.GetTextByKey("you") : settings.nameBot;
    public string Name => nameBot;
    public int PopularityLv => settings.popularityLv;
    public int CareerLevel => settings.careerLevel;
    public int CareerMedalLevel => settings.careerMedalLevel;

    /// <summary>The line that the bot drives along. The player's own car has one, too, but he need not follow it.</summary>
    public Tarvo_AIWaypointsContainer? Line { get; set; }

    /// <summary>How many points of his line he has passed.</summary>
    public int currentWaypoint
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            CurrentWaypointChanged?.Invoke(value);
        }
    }

    /// <summary>Metres driven along the line, which tell who of two drivers is ahead.</summary>
    public float Way(Vector3 place)
    {
        if (Line?.waypoints is not { Count: > 1 } points) return 0;
        var step = Vector3.Distance(points[0].Position, points[1].Position);
        return currentWaypoint * step - (currentWaypoint < points.Count ? Vector3.Distance(points[currentWaypoint].Position, place) : 0);
    }
}
