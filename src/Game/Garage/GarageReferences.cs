using Orvo.Game.Base;

namespace Orvo.Game.Garage;

/// <summary>The two halls of the garage scene. One of them is open; both have their middle, where the car stands, at the same point.</summary>
public sealed class GarageReferences : Component
{
    /// <summary>Seconds before the showroom is built in the background. By then the player's own car has come.</summary>
    private const float QuietAfter = 2;

    private SceneObject? showRoom;
    private IEnumerator? building;

    public static GarageReferences? Instance => Current<GarageReferences>.It;

    /// <summary>Everything of the player's own garage but his car.</summary>
    public SceneObject Garage { get; set; } = null!;

    /// <summary>Builds the hall of cars for sale into a hidden object, piece by piece.</summary>
    public Func<SceneObject, IEnumerable> MakeShowRoom { get; set; } = null!;

    /// <summary>Turns with the car on it. The showroom sets it when it is built.</summary>
    public SceneObject? ShowRoomPodium { get; set; }

    /// <summary>Opens one hall and closes the other.</summary>
    public void Open(bool isShowRoom)
    {
        if (isShowRoom)
        {
            // What the showroom still lacks is built now.
            while (BuildOn()) { }
        }
        // Each hall sets a sky when it opens, and the last one set counts.
        (isShowRoom ? Garage : showRoom)?.Active = false;
        (isShowRoom ? showRoom : Garage)?.Active = true;
    }

    protected override void OnWake() => Current<GarageReferences>.It = this;

    // Builds the showroom ahead, a piece at a time: nobody has to wait for it later, and nobody notices it now.
    protected override void OnStart() => After(QuietAfter, () => StartRoutine(BuildAhead()));

    private IEnumerator BuildAhead()
    {
        while (BuildOn()) yield return building!.Current;
    }

    /// <summary>Builds the next piece of the showroom. False when it is complete.</summary>
    private bool BuildOn()
    {
        building ??= MakeShowRoom(showRoom = new SceneObject("Showroom") { Active = false }).GetEnumerator();
        return building.MoveNext();
    }
}
