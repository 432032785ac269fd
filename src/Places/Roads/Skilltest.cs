using Orvo.Workshop.Coursemaking;

namespace Orvo.Places.Roads;

/// <summary>
/// The courses of the skills test above the clouds, and an island to drive on without one. <c>--race N --mode SkillsTest</c> opens course N, and --watch
/// lets the game drive it.
/// </summary>
[Scene("Skilltest")]
public static class Skilltest
{
    public static IEnumerable Build()
    {
        CourseScene.Register();
        return MapDrive.Open(CourseWorkshop.Map);
    }
}
