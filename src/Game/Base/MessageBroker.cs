using R3;

namespace Orvo.Game.Base;

/// <summary>Small messages between parts that do not know each other: a request to open the shop, a changed clan.</summary>
public interface IMessageBroker
{
    void Publish<T>(T message);
    Observable<T> Receive<T>();
}

public sealed class MessageBroker : IMessageBroker
{
    private readonly Dictionary<Type, object> streams = [];
    private readonly Lock gate = new();

    /// <summary>The one that all screens and services share.</summary>
    public static IMessageBroker Default { get; } = new MessageBroker();

    public void Publish<T>(T message) => Stream<T>().OnNext(message);

    public Observable<T> Receive<T>() => Stream<T>();

    private Subject<T> Stream<T>()
    {
        lock (gate)
        {
            if (streams.TryGetValue(typeof(T), out var known)) return (Subject<T>)known;
            var stream = new Subject<T>();
            streams.Add(typeof(T), stream);
            return stream;
        }
    }
}
