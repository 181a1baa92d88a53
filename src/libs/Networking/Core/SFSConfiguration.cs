namespace Kestro.Networking;

/// <summary>The player's login data.</summary>
public interface IAuthManager
{
    string Login { get; }
    void Clear();
}

public sealed class SFSGameData(IAuthManager auth)
{
    public IAuthManager Auth { get; } = auth;

    public void Clear() => Auth.Clear();
}

/// <summary>Settings of a session. The time-out of a command is in seconds.</summary>
public sealed record SFSConfiguration(
    SFSProtocol Protocol,
    SFSGameData GameData,
    string Zone,
    int Version,
    Func<string, float> Timeout
);
