using Google.Protobuf.WellKnownTypes;

namespace Kestro.Networking;

/// <summary>Wraps messages into numbered envelopes. All connections of the program share the numbering.</summary>
public abstract class SFSProtocol : AbstractProtocol<ClientToServer>
{
    static int _counter;

    /// <summary>Returns the next number. It is never 0, which marks events that the server sends on its own.</summary>
    public static int GetNextId()
    {
        var id = Interlocked.Increment(ref _counter);
        return id != 0 ? id : Interlocked.Increment(ref _counter);
    }

    public override ClientToServer PackObject(IMessage message) =>
        new() { Id = GetNextId(), Load = message.ToByteString() };

    public ClientToServer PackObject(string cmd, IMessage message)
    {
        var envelope = PackObject(message);
        envelope.Cmd = cmd;
        return envelope;
    }

    public override ClientToServer GetCommonInt64(long value) => PackObject(new Int64Value { Value = value });

    public override ClientToServer GetCommonInt32(int value) => PackObject(new Int32Value { Value = value });

    public override ClientToServer GetCommonStr(string value) => PackObject(new StringValue { Value = value });

    public override ClientToServer GetEmpty() => new() { Id = GetNextId(), Load = ByteString.Empty };
}
