using Orvo.Engine.Physics;
using Orvo.Game.World.NPC;
using Orvo.Game.World.Seasonal;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>What winter and Halloween bring onto the roads: snowmen, Christmas trees and ghosts. --sky night makes it dark.</summary>
[Scene("SeasonThings", Furniture.None)]
public static class SeasonThings
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>().Look = LabOptions.Sky == "night" ? SkyLook.AtNight : SkyLook.Day;
        Stagecraft.Floor(null, 300, Vector3.Zero);
        new SceneObject("Ground").Add<BoxCollider>(static ground => (ground.Size, ground.Center) = (new Vector3(300, 1, 300), new Vector3(0, -0.5f, 0)));
        for (byte look = 0; look < HoppingSnowman.Looks; look++)
        {
            var place = new Vector3(look * 2.8f - 2.8f, 0, 0);
            // A hop of a centimetre turns him to the camera.
            new SceneObject("Snowman").Add<HoppingSnowman>(man => (man.Look, man.Hop) = (look, new Hop(place + new Vector3(0, 0, 0.01f), place, 0)));
            var tree = new SceneObject("Tree") { Active = false };
            tree.Transform.Position = place + new Vector3(1.4f, 0, 3.5f);
            ChristmasTree.Build(tree);
            tree.Active = true;
        }
        Stand<Snowman>(new Vector3(4.4f, 0, -0.5f));
        Stand<NPCGhost>(new Vector3(-4.2f, 0, -1));
        Stand<NPCGhost>(new Vector3(-5.6f, 0, 1));
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.FieldOfView = 40;
        camera.Transform.Position = new Vector3(2, 2.6f, -9.5f);
        camera.Transform.LookAt(new Vector3(0, 1.5f, 1));

        static void Stand<T>(Vector3 place) where T : Component, new()
        {
            var thing = new SceneObject(typeof(T).Name);
            thing.Transform.SetPose(place, Maths.FromAngles(0, 180, 0));
            thing.Add<T>();
        }
    }
}
