using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.Games.Laps;

/// <summary>The course of the race for cocktails: driven in laps, with gates across it that each add something to the drink.</summary>
[OnMaps("gates", GameType.Event)]
public sealed class LapDesign : MiniGameDesign
{
    /// <summary>The gates in the order of the lap, facing ahead; the first number of a scale is the width. The last gate completes the cocktail.</summary>
    public List<TRS> Gates = [];

    /// <summary>The course, once around, from the starting line.</summary>
    public CurvePath Path = new();

    /// <summary>The course as a route for cars, with a line across its start that is also its finish.</summary>
    /// <param name="owner">The object that the line is a part of.</param>
    internal PathConfig LayRoute(SceneObject owner, int laps)
    {
        var route = Path.ToRoute();
        (route.lapCount, route.finishPoint) = (laps, new SceneObject("Line", owner).Transform);
        route.finishPoint.SetPose(Path.curvePoints[0], Maths.LookRotation(Path.curvePoints[1] - Path.curvePoints[0]));
        route.finishPoint.LocalScale = new Vector3(Vector3.Distance(route.leftBorderSpline[0], route.rightBorderSpline[0]) / RouteGates.Road, 1, 1);
        return route;
    }

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<AssembleCocktail2MiniGame>();
}
