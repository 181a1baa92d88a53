namespace Kestro.Networking;

/// <summary>Named command of the protocol. Commands of the same type are equal if their names are.</summary>
public abstract class ServerCommand : IEquatable<ServerCommand>
{
    protected ServerCommand(string name)
    {
        ArgumentException.ThrowIfNullOrEmpty(name);
        Name = name;
    }

    public string Name { get; }
    public string Value => Name;

    public bool Equals(ServerCommand? other) => other?.Value == Value && other.GetType() == GetType();

    public override bool Equals(object? other) => Equals(other as ServerCommand);

    public override int GetHashCode() => Value.GetHashCode();

    public override string ToString() => Name;

    public static bool operator ==(ServerCommand? a, ServerCommand? b) => Equals(a, b);

    public static bool operator !=(ServerCommand? a, ServerCommand? b) => !Equals(a, b);
}

/// <summary>Request that the client can send.</summary>
public class ServerRequest(string name) : ServerCommand(name);

/// <summary>Event that the server can send on its own.</summary>
public class ServerEvent(string name) : ServerCommand(name);
