/*
 * Seats one person in each chosen car, measures how well hands and feet reach their places, and
 * saves four pictures per car on one sheet. Build sets up the sky and the photographer, whose
 * Shoot does the rest. For each car it dresses a body, ties its limbs to the seat's and the
 * wheel's points, and calls the local Turn for a row of wheel angles. The distances go to the
 * console, and the car is destroyed before the next one comes.
 */
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Looks;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Movement;
using Orvo.Places;

namespace Orvo.Lab;

/// <summary>
/// People at the wheel, and how far their hands are from it. --sheet FILE.png saves the pictures and ends; --car NAME,NAME chooses some;
/// --wear Shirt/3,... dresses them.
/// </summary>
[Scene("DriversSheet", Furniture.None)]
public static class DriversSheet
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>(static sky => sky.Look = SkyLook.Day);
        new SceneObject("Photographer").Add<DriversPhotographer>();
    }
}

public sealed class DriversPhotographer : Photographer
{
    private const int Width = 560, Height = 420;

    protected override IEnumerator Shoot()
    {
        Stagecraft.Floor(null, 60, Vector3.Zero);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Near, camera.FieldOfView) = (0.05f, 50);
        // The 4 matches the pictures taken of each car: three with the wheel straight and one with
        // it turned.
        var sheet = new PictureSheet(Width, Height, 4);
        var isMale = false;
        foreach (var id in Models)
        {
            // Men and women alternate, beginning with a man, and the seat below is chosen to fit.
            isMale = !isMale;
            var type = isMale ? SkinType.Male : SkinType.Female;
            var car = CarSkin.Show(id);
            var seat = isMale ? car.CarConfig.DriverPosition! : car.CarConfig.FemaleDriverPosition!;
            var avatar = new SceneObject("Avatar", car.Object);
            var pose = avatar.Add<PoseConstructor>();
            var body = PeopleSheet.Dress(type, App.Options.GetValueOrDefault("wear", "").Split(','));
            body.Transform.SetParent(avatar.Transform, keepWorld: false);
            pose.Player = body.Transform;
            pose.SetPose(seat);
            PeopleSheet.Pose(body, type, "Driving");
            var wheel = car.Object.FirstInChildren<DashboardAnalog>(hidden: true)!;
            var ik = body.FullBodyBipedIK;
            (ik.LeftLeg.Target, ik.LeftLeg.BendGoal, ik.RightLeg.Target, ik.RightLeg.BendGoal) = (pose.LeftLeg, pose.LeftLegHint, pose.RightLeg, pose.RightLegHint);
            (ik.LeftArm.BendGoal, ik.RightArm.BendGoal, ik.Head.Target) = (pose.LeftHandHint, pose.RightHandHint, pose.HeadAim);
            (ik.LeftThighTarget, ik.RightThighTarget, ik.LeftArm.Target, ik.RightArm.Target) = (pose.LeftPelvis, pose.RightPelvis, wheel.leftPoint, wheel.rightPoint);
            (body.LeftHand.PoseRoot, body.RightHand.PoseRoot, body.LeftHand.Weight, body.RightHand.Weight) = (wheel.leftPoint, wheel.rightPoint, 1, 1);
            ik.Weight = 1;
            // Kept before the first turn, because Turn starts from this rotation each time;
            // otherwise the angles would add up.
            var straight = wheel.steeringWheel!.LocalRotation;
            var worst = 0f;
            for (var angle = -80; angle <= 80; angle += 10)
            {
                Turn(angle);
                // Keeps the largest distance of either hand over all 17 angles, from -80 to 80
                // degrees.
                worst = Math.Max(worst, Math.Max(Vector3.Distance(ik.LeftArm.End.Position, wheel.leftPoint!.Position), Vector3.Distance(ik.RightArm.End.Position, wheel.rightPoint!.Position)));
            }
            // Measured once, in the pose left by the last turn, at 80 degrees.
            var feet = Math.Max(Vector3.Distance(ik.LeftLeg.End.Position, pose.LeftLeg.Position), Vector3.Distance(ik.RightLeg.End.Position, pose.RightLeg.Position));
            Console.WriteLine($"{id}: hands {worst * 100:0.0} cm from their grips at worst, feet {feet * 100:0.0} cm from their places");
            // Brings the wheel back from 80 degrees, and three frames pass before the pictures are
            // taken.
            Turn(0);
            for (var frame = 0; frame < 3; frame++) yield return null;
            var head = (Vector3)car.CarConfig.FPCameraPoint.position;
            foreach (var (eye, aim) in new[] { (new Vector3(0.75f, 0.12f, 0.55f), new Vector3(0, -0.22f, 0.1f)), (new Vector3(-2.1f, 0.15f, 0.7f), new Vector3(0, -0.2f, 0.1f)), (new Vector3(0, 0.02f, 0), new Vector3(0, -0.42f, 1)) })
            {
                camera.Transform.Position = head + eye;
                camera.Transform.LookAt(head + aim);
                // Only the second view, 2.1 m to the side, gets the narrow lens, so the driver
                // still fills the picture.
                camera.FieldOfView = eye.X < -1 ? 34 : 62;
                // From his own eyes his head is not there.
                foreach (var slot in new[] { 0, 1, 2 }) body.SkinMeshRenderers[slot].Object.Active = eye.X != 0;
                sheet.Add(Renderer.Photograph(camera, Width, Height));
            }
            // The last view, at X = 0, has hidden these parts, and the next picture looks from
            // beside the driver again.
            foreach (var slot in new[] { 0, 1, 2 }) body.SkinMeshRenderers[slot].Object.Active = true;
            Turn(60);
            camera.Transform.Position = head + new Vector3(0.75f, 0.12f, 0.55f);
            camera.Transform.LookAt(head + new Vector3(0, -0.22f, 0.1f));
            camera.FieldOfView = 62;
            sheet.Add(Renderer.Photograph(camera, Width, Height));
            car.Object.Destroy();

            // The wheel turns first, since its grips are the hands' targets. Then the driving pose
            // is applied anew, and Solve bends the limbs at once, so that distances can be
            // measured without waiting for a frame.
            void Turn(float angle)
            {
                wheel.steeringWheel.LocalRotation = straight * Maths.AxisAngle(-Vector3.UnitZ, angle);
                PeopleSheet.Pose(body, type, "Driving");
                ik.Solve();
            }
        }
        sheet.Save(App.Options.GetValueOrDefault("sheet", "drivers.png"));
    }
}
