/*
 * Reads the constants by reflection, so that a newly added id is checked too: all must differ and
 * lie below the first number of OfDesign.
 */
using System.Reflection;
using Orvo.Game.Match;

namespace Orvo.Tests.Game.Match;

public sealed class SceneViewTests
{
    [Fact]
    public void No_two_things_of_a_scene_are_known_by_one_id()
    {
        var ids = typeof(SceneViews).GetFields(BindingFlags.Public | BindingFlags.Static).Select(static id => (int)id.GetRawConstantValue()!).ToList();
        Assert.Distinct(ids);
        Assert.All(ids, static id => Assert.InRange(id, 1, SceneViews.OfDesign(0) - 1));
    }
}
