using Pexa.Servers;
using pexaDTO;

namespace Kestro.Tests;

/// <summary>Base of tests that have a meta server with the real rules and one new player. It is noon of a day in the
/// middle of a week and of a season.</summary>
public abstract class ServerTest : IDisposable
{
    protected const int Gold = 1;
    protected const int Ruby = 2;
    protected const int Key = 7;

    readonly List<BareClient> _clients = [];

    protected ServerTest()
    {
        var options = new MetaOptions();
        options.Clock.Set(new DateTimeOffset(2024, 1, 10, 12, 0, 0, TimeSpan.Zero));
        Server = new MetaServer(Box.PathOf("meta.db"), 0, options);
        Pip = LogIn("pip").Create();
    }

    private protected Sandbox Box { get; } = new();
    protected MetaServer Server { get; }
    private protected BareClient Pip { get; }

    private protected BareClient LogIn(string device)
    {
        _clients.Add(new BareClient(Server, device));
        return _clients[^1];
    }

    protected static Currency Amount(int type, long amount) => new() { Type = type, Amount = amount };

    protected long Balance(int type) => Pip.Stored.Currencies.FirstOrDefault(own => own.Type == type)?.Amount ?? 0;

    public void Dispose()
    {
        _clients.ForEach(client => client.Dispose());
        Server.Dispose();
        Box.Dispose();
    }
}
