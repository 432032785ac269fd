using R3;

namespace Orvo.Game.Base;

/// <summary>Small messages between parts that do not know each other: a request to open the shop, a changed clan.</summary>
public sealed class MessageBroker
{
    private readonly Dictionary<Type, object> channels = [];
    private readonly Lock gate = new();

    /// <summary>The one that all screens and services share.</summary>
    public static MessageBroker Default { get; } = new MessageBroker();

    public void Publish<T>(T message) => ChannelOf<T>().Entry.OnNext(message);

    public Observable<T> Receive<T>() => ChannelOf<T>().Messages;

    /// <summary>Somebody receives such messages.</summary>
    public bool IsHeard<T>() => ChannelOf<T>().IsHeard;

    private Channel<T> ChannelOf<T>()
    {
        lock (gate)
        {
            if (channels.TryGetValue(typeof(T), out var known)) return (Channel<T>)known;
            var channel = new Channel<T>();
            channels.Add(typeof(T), channel);
            return channel;
        }
    }

    private sealed class Channel<T>
    {
        private int listeners;

        public Channel() =>
            Messages = Entry.Do(onSubscribe: () => Interlocked.Increment(ref listeners), onDispose: () => Interlocked.Decrement(ref listeners));

        public Subject<T> Entry { get; } = new();
        public Observable<T> Messages { get; }
        public bool IsHeard => Volatile.Read(ref listeners) > 0;
    }
}
