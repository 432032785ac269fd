using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.People;
using Orvo.Game.People.Movement;

namespace Orvo.Tests.Game.People;

/// <summary>The feet of an avatar that is moved about.</summary>
public sealed class FootingTests : FreshGame
{
    [Fact]
    public void Steps_that_nobody_sees_do_not_lift_the_feet_higher_and_higher()
    {
        Loop.TakeThread();
        StickFigure.Register();
        var skin = CharacterFactory.CreateFigure(new SceneObject("Place").Transform);
        skin.InitForced(new CharacterConfig());
        var dressed = skin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
        while (!dressed.IsCompleted) Play();
        skin.Object.Add<Footing>();
        var body = skin.Body!.FullBodyBipedIK;
        // The figure's soles would float a little above the ground, and only feet that stand there take steps.
        body.Pelvis.LocalPosition -= Vector3.UnitY * 0.022f;
        Play();
        var standing = body.LeftLeg.End.Position.Y;
        for (var way = 0f; way < 1; way += 0.1f)
        {
            skin.Transform.Position = Vector3.UnitZ * way;
            Play();
        }
        Assert.Equal(standing, body.LeftLeg.End.Position.Y, 0.01f);
        Assert.Equal(standing, body.RightLeg.End.Position.Y, 0.01f);
    }
}
