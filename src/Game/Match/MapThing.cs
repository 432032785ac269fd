using System.Text.Json.Serialization;
using Orvo.Contract;
using Orvo.Game.Base;

namespace Orvo.Game.Match;

/// <summary>
/// Gives a class of <see cref="MapThing"/> the name by which files in content/world ask for it. It stands in the named kinds of matches only, or in all.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OnMapsAttribute(string kind, params GameType[] matches) : Attribute
{
    public string Kind => kind;

    public bool StandsIn(GameType match) => matches.Length == 0 || matches.Contains(match);
}

/// <summary>
/// What a designer puts onto a map. Each kind is a class with <see cref="OnMapsAttribute"/> anywhere in the game. Its public fields are the settings of
/// that kind; places among them (<see cref="TRS"/>, <see cref="Vector3"/>, lists of them), routes (<see cref="Routes.CurvePath"/>) and other things (as
/// <see cref="MapThing"/>, whatever their kind) are read for it.
/// </summary>
public abstract class MapThing
{
    /// <summary>As in <see cref="OnMapsAttribute"/>.</summary>
    public string Kind = "";

    /// <summary>A name that no other thing has, such as "Detroit_SpeedCamera_00"; records and collections know the thing by it.</summary>
    public string Name = "";

    /// <summary>Where it stands.</summary>
    public TRS At = new();

    /// <summary>Where a player's car starts when he comes to the map for this thing; null if he can't.</summary>
    public TRS? Start;

    /// <summary>For the network view of this thing, if it wants one: the same for all players of a room.</summary>
    [JsonIgnore] public int ViewId;

    /// <summary>Its rules in the settings, if it is of a kind that has some.</summary>
    /// <exception cref="InvalidDataException">The settings don't know it.</exception>
    public virtual object? FindRules() => null;

    /// <summary>Puts it into the scene, below the thing that holds it, if any.</summary>
    public SceneObject Stand(SceneObject? parent = null)
    {
        var thing = new SceneObject(Name.Length > 0 ? Name : Kind, parent);
        (thing.Transform.Position, thing.Transform.Rotation) = (At.position, At.rotation);
        Build(thing);
        return thing;
    }

    /// <summary>Adds its components, and what belongs to it, to an object that stands at its place.</summary>
    protected abstract void Build(SceneObject thing);
}
