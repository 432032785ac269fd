/*
 * Builds the phone from two boxes: the shell on the object passed in, the screen on a child that
 * moves with it. Both materials are made at first use and shared by all phones.
 */
namespace Orvo.Workshop.Peoplemaking;

/// <summary>A phone as it lies in a right hand: its back in the palm, its screen lit.</summary>
internal static class Phone
{
    private static readonly Vector3 Size = new(0.074f, 0.009f, 0.152f);

    private static Material Shell => field ??= new Material("Lit") { Name = "Phone" }.Set("_Color", Color.Hex("#1B1E24")).Set("_Smoothness", 0.75f);
    private static Material Screen => field ??= new Material("Unlit/Color") { Name = "Screen" }.Set("_Color", Color.Hex("#BFE3F5"));

    public static void Build(SceneObject phone)
    {
        phone.Transform.SetLocalPose(new Vector3(-0.006f, -0.03f, 0.122f), Maths.FromAngles(0, -8, 0));
        phone.Add<MeshRenderer>(static body => (body.Mesh, body.Material) = (Shapes.Box(Size), Shell));
        var screen = new SceneObject("Screen", phone);
        // The middle of the 1 mm screen lies on the shell's lower face, so 0.5 mm stands out and
        // the faces don't flicker.
        screen.Transform.LocalPosition = new Vector3(0, -Size.Y / 2, 0);
        screen.Add<MeshRenderer>(static face =>
            (face.Mesh, face.Material, face.Shadows) = (Shapes.Box(new(Size.X - 0.006f, 0.001f, Size.Z - 0.01f)), Screen, Shadows.Off));
    }
}
