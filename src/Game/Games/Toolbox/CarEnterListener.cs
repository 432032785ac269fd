using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Games.Toolbox;

/// <summary>
/// Tells which cars drive into a thing or touch it; a car of many parts counts once. It sits beside a collider or trigger. When it is switched off, it
/// forgets who is inside, and no exit is told.
/// </summary>
public sealed class CarEnterListener : Component
{
    private readonly List<(Collider Part, LerpCar Car)> inside = [];

    public Signal<LerpCar> OnCarEnter { get; } = new();
    public Signal<LerpCar> OnCarExit { get; } = new();

    public bool IsInside(LerpCar car) => inside.Exists(part => part.Car == car);

    protected override void OnTriggerEnter(Collider other) => Enter(other);
    protected override void OnTriggerExit(Collider other) => Leave(other);
    protected override void OnContact(in Contact contact) => Enter(contact.Other);
    protected override void OnContactEnd(Collider own, Collider other) => Leave(other);
    protected override void OnDisabled() => inside.Clear();

    private void Enter(Collider other)
    {
        if (other.IsTrigger || CarTag.GetCarTagFromCollider(other) is not { LerpCar: var car }) return;
        var isNew = !IsInside(car);
        inside.Add((other, car));
        if (isNew) OnCarEnter.Raise(car);
    }

    private void Leave(Collider other)
    {
        var place = inside.FindIndex(part => part.Part == other);
        if (place < 0) return;
        var car = inside[place].Car;
        inside.RemoveAt(place);
        if (!IsInside(car)) OnCarExit.Raise(car);
    }
}
