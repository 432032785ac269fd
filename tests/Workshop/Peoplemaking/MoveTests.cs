/*
 * Poses a figure on its real armature and measures where its bones end up, so that moves are
 * judged by hands and feet in space. The resting-hand test shows chosen moments of a move directly
 * on a bare figure. The two walking tests begin with Stand, feed keys to Devices and advance the
 * game in small steps with Play, comparing the toes between steps. Both ways go through Dress,
 * which puts the armature and the move plan on the figure, and Bone, which finds a bone by name.
 */
using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Game.People;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Movement;
using Orvo.Workshop.Peoplemaking;
using Orvo.Workshop.Peoplemaking.Moves;

namespace Orvo.Tests.Workshop.Peoplemaking;

/// <summary>How people stand and go, on their real bones.</summary>
public sealed class MoveTests : WholeGame
{
    [Theory]
    [InlineData(SkinType.Male, 0)]
    [InlineData(SkinType.Male, 4)]
    [InlineData(SkinType.Female, 2)]
    public void Resting_hands_lie_on_the_clothes_and_neither_in_them_nor_in_the_air(SkinType type, int thickness)
    {
        const float Palm = 0.015f, Reach = 0.085f;
        var anatomy = Anatomy.Of(type);
        var (animator, skin) = Dress(new SceneObject("Avatar"), type);
        animator.SetFloat(CharacterAnimationController.Thickness, thickness);
        foreach (var (move, side) in new[] { ("Static_0", "Right"), ("Static_0", "Left"), ("Lost", "Right"), ("Static_1", "Right"), ("Static_1", "Left"), ("Locomotion", "Left") })
            for (var time = 0f; time < 1; time += 0.25f)
            {
                animator.Show(move, time);
                var hand = Bone(skin, side + "Hand");
                var palm = hand.PointToWorld(new Vector3(0, -Palm, Reach) * anatomy.Design.Hand);
                // Bones of the hand's own side are left out, as the arm that carries the palm
                // would come out nearest; only that side's thigh stays in. Tuples compare by
                // distance first, so the minimum also names the bone for the message.
                var (off, below) = BoneTree.Names.Where(name => !name.StartsWith(side) || name == side + "UpLeg").Min(name => (OffBone(name, palm), name));
                // The distance so far is to the bare body, in metres. A palm 25 mm off it with 10
                // mm of cloth is 15 mm off the cloth, which passes.
                off -= MoveBook.Worn[thickness].Cloth;
                Assert.True(off is > -0.012f and < 0.03f, $"{move} at {time}: the {side} hand is {off * 1000:0} mm off the cloth on {below}.");
            }

        // The pieces of a bone, where the pose has taken them.
        float OffBone(string name, Vector3 place)
        {
            // Both sides look up their lumps under the right-hand name. A bone without lumps
            // counts as 1 m away, which keeps it from passing for the nearest.
            var pieces = anatomy.Body.Lumps.Where(lump => BoneTree.Names[lump.Bone] == name.Replace("Left", "Right")).ToArray();
            // The place goes back into the posed bone's own frame and is then shifted by that
            // bone's position in the anatomy, where the lumps are laid out.
            return pieces.Length == 0 ? 1 : new Field(pieces).Distance(Bone(skin, name).PointToLocal(place) + anatomy.Bones[name]);
        }
    }

    [Fact]
    public void Feet_hardly_slide_while_an_avatar_sets_out_goes_and_comes_to_a_stand()
    {
        var (avatar, toes) = Stand();
        var standing = toes.Max(static toe => toe.Position.Y);
        var (slid, gone) = (0f, 0f);
        foreach (var (goes, seconds) in new[] { (true, 1.5), (false, 1.0), (true, 0.5), (false, 1.0) })
        {
            Devices.Feed(Key.W, goes);
            for (var end = Clock.Time + seconds; Clock.Time < end;)
            {
                var (before, from) = (toes.Select(static toe => toe.Position).ToArray(), avatar.Position);
                Play(0.02);
                gone += Vector3.Distance(from, avatar.Position);
                // The foot that carries him is the lower one.
                var carries = toes[0].Position.Y < toes[1].Position.Y ? 0 : 1;
                var (last, now) = (before[carries], toes[carries].Position);
                // Height is ignored in the slide. Nothing is added while even the lower toe is 2
                // cm or more above its resting height, since a foot in the air may move freely.
                if (now.Y < standing + 0.02f) slid += Vector3.Distance(last with { Y = 0 }, now with { Y = 0 });
            }
        }
        // A figure that never set out would not slide either, so he must first cover more than 4
        // m. Over 5 m, less than 1 m of sliding is allowed.
        Assert.True(gone > 4 && slid < 0.2f * gone, $"Over {gone:0.0} m his feet slid {slid:0.00} m.");
    }

    [Fact]
    public void No_foot_leaps_when_an_avatar_sets_off_to_run_in_a_turn()
    {
        var (avatar, toes) = Stand();
        var worst = 0f;
        foreach (var key in new[] { Key.W, Key.D, Key.S, Key.A })
        {
            Devices.Feed(Key.LeftShift, true);
            Devices.Feed(key, true);
            // Where the feet were a frame ago, and how far each had moved in it. A leap is a sudden change of that.
            var (last, steps) = (Places(), new Vector3[2]);
            for (var frame = 0; frame < 40; frame++)
            {
                Play(1 / 60.0);
                var now = Places();
                for (var foot = 0; foot < 2; foot++)
                {
                    var step = now[foot] - last[foot];
                    // Frame 0 has no earlier step to compare with, only the zeros of a new array.
                    // A foot that moves 0.05 m forwards and then 0.05 m back scores 0.1.
                    if (frame > 0) worst = Math.Max(worst, Vector3.Distance(step, steps[foot]));
                    steps[foot] = step;
                }
                last = now;
            }
            Devices.Feed(key, false);
            // A second without the direction key separates the runs, so that each key tests a new
            // start.
            Play(1);
        }
        Assert.True(worst < 0.3f, $"A foot leapt by {worst:0.00} m within a frame.");

        // Places are relative to the avatar, so that his own travel does not count as movement of
        // the feet.
        Vector3[] Places() => [.. toes.Select(toe => toe.Position - avatar.Position)];
    }

    /// <summary>A man on foot on a wide plain, and his toes.</summary>
    private static (Transform Avatar, Transform[] Toes) Stand()
    {
        new SceneObject("Camera").Add<Camera>();
        // The box is 1 m high and centred at -0.5, so its top lies at height 0, where Begin puts
        // the avatar.
        new SceneObject("Ground").Add<BoxCollider>(static ground => (ground.Size, ground.Center) = (new Vector3(200, 1, 200), new Vector3(0, -0.5f, 0)));
        var avatar = CharacterFactory.Create(0);
        var (_, skin) = Dress(avatar.CharacterSkin.SkinParent, SkinType.Male, avatar.ComponentHelper);
        avatar.ComponentHelper.SetComponents(CharacterComponentHelper.StatesType.Walker);
        avatar.CharacterSkin.SkinParent.Active = true;
        avatar.ThirdPersonController.Init();
        avatar.ThirdPersonController.Begin(Vector3.Zero);
        // He gets a second to settle, because callers take the toes' height at rest from what they
        // find here.
        Play(1);
        return (avatar.Transform, [Bone(skin, "RightToe"), Bone(skin, "LeftToe")]);
    }

    private static (Animator, Skin) Dress(SceneObject figure, SkinType type, CharacterComponentHelper? helper = null)
    {
        var config = Assets.Load<CharacterBodyConfig>($"BodyConfigs/{type}")!;
        var skin = Template.Create<Skin>(config.ArmaturePrefab, figure)!;
        // With a helper, its own animator is used and its components are initialised; a bare
        // figure gets a new animator.
        var animator = helper?.Animator ?? figure.Add<Animator>();
        helper?.InitComponents(config, skin);
        (animator.Plan, animator.Shows) = (config.AnimatorController, []);
        return (animator, skin);
    }

    private static Transform Bone(Skin skin, string name)
    {
        // The search goes depth first and stops at the first match. A name that is not in the
        // armature comes back as null, despite the mark.
        return Find(skin.Transform)!;

        Transform? Find(Transform above) => above.Object.Name == name ? above : above.Children.Select(Find).FirstOrDefault(static found => found is not null);
    }
}
