using System.Buffers.Text;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// A look as a text, by which this computer keeps it and pictures of it are asked for.
public sealed partial record CarLook
{
    /// <summary>The car that stood in the garage last, as it looked then.</summary>
    public static CarLook Last => LastCar.Look is { } kept && FromText(kept) is { } look && look.Model == LastCar.Model ? look : Stock(LastCar.Model);

    /// <summary>Null when the text is damaged, or names a car that the game no longer has.</summary>
    public static CarLook? FromText(string text)
    {
        try
        {
            var packet = new PacketReader(Base64Url.DecodeFromChars(text));
            if (Values.Read(ref packet) is not PropertyTable told || CarSpawner.ReadCarConfig(told.Get("carId", "")) is null) return null;
            // The server has checked the player's own plate. To check it again here, the list of forbidden words would have to be read before the start.
            var plate = told.Get("plate", "");
            told["plate"] = "";
            return Of(told) with { Plate = plate };
        }
        catch (Exception damaged) when (damaged is FormatException or BadPacketException)
        {
            return null;
        }
    }

    public string ToText() => Base64Url.EncodeToString(new PacketWriter().Value(ToProperties()).Written);
}
