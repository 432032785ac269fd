using Orvo.Workshop.Coursemaking;

namespace Orvo.Places.Roads;

/// <summary>
/// A playground above the clouds: one drives on its island. <c>--race N --mode SkillsTest</c> opens course N, and --watch lets it be driven.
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
