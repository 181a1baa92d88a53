namespace Pexa.Meta.Platform.Accounts;

public interface ISecureBrowser
{
    /// <summary>Shows a page which ends by sending the player to <paramref name="redirect"/>, an address within
    /// <paramref name="address"/>. That arrives as <see cref="AppState.LinkOpened"/>.</summary>
    /// <returns>Ends the waiting. Null where there is no browser.</returns>
    IDisposable? Open(string address, string redirect);
}

/// <summary>The player's own browser. A desktop doesn't know the game's links, so the way back leads over loopback.</summary>
public sealed class SystemBrowser(AppState app, ProgramStarter? start = null) : ISecureBrowser
{
    public IDisposable? Open(string address, string redirect)
    {
        var wayBack = new LoopbackRedirect(query => app.OpenLink(redirect + query));
        if (WebAddress.Open(address.Replace(redirect, wayBack.Address), start))
            return wayBack;
        wayBack.Dispose();
        return null;
    }
}
