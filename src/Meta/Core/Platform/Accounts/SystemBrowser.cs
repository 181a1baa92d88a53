namespace Pexa.Meta.Platform.Accounts;

public interface ISecureBrowser
{
    /// <summary>Opens a page that finally redirects the player to <paramref name="redirect"/>, which is part of
    /// <paramref name="address"/>. The game receives that link through <see cref="AppState.LinkOpened"/>.</summary>
    /// <returns>Stops waiting when it is disposed; null if no browser could be opened.</returns>
    IDisposable? Open(string address, string redirect);
}

/// <summary>Opens pages in the player's own browser. A desktop can't open the game's links, so the browser is
/// redirected to a loopback address instead.</summary>
public sealed class SystemBrowser(AppState app, ProgramStarter? start = null) : ISecureBrowser
{
    public IDisposable? Open(string address, string redirect)
    {
        var loopback = new LoopbackRedirect(query => app.OpenLink(redirect + query));
        if (WebAddress.Open(address.Replace(redirect, loopback.Address), start))
            return loopback;
        loopback.Dispose();
        return null;
    }
}
