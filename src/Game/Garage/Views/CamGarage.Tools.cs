namespace Orvo.Game.Garage.Views;

// Close-ups of the garage's tools. The code that puts up a tool says where it stands.
public sealed partial class CamGarage
{
    private readonly Dictionary<int, OrbitCamera> _garageEquipmentCamers = [];

    private OrbitCamera? equipmentCamera;

    /// <summary>Shows a tool by its number, or with <see cref="Leave"/> none.</summary>
    public void ActivateGarageEquipmentCam(int indexCam)
    {
        equipmentCamera?.Object.Active = false;
        equipmentCamera = _garageEquipmentCamers.GetValueOrDefault(indexCam);
        equipmentCamera?.Object.Active = true;
    }

    /// <param name="width">Metres that the picture shows from left to right.</param>
    /// <param name="heading">From where, in degrees round the tool.</param>
    public void AddEquipment(int tool, Transform place, float width, float heading)
    {
        if (_garageEquipmentCamers.Remove(tool, out var old)) old.Object.Destroy();
        _garageEquipmentCamers[tool] = CloseUp($"Tool {tool}", Object, place, width / PictureFrame.Wide, heading);
    }
}
