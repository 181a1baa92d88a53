namespace Engine.Hosting;

/// <summary>The one way to show a page of the web: in the player's own browser.</summary>
public static class WebAddress
{
    /// <summary>False for what is no http or https address, and where there is no browser.</summary>
    public static bool Open(string address, ProgramStarter? start = null)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            // The address itself may hold a token.
            Log.Warning($"Only http and https addresses are opened, not '{uri?.Scheme ?? "a broken one"}'.");
            return false;
        }
        start ??= Programs.Start;
        return OperatingSystem.IsWindows()
            ? start("rundll32", "url.dll,FileProtocolHandler", uri.AbsoluteUri)
            : start(OperatingSystem.IsMacOS() ? "open" : "xdg-open", uri.AbsoluteUri);
    }
}
