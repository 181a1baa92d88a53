namespace Engine.Hosting;

/// <summary>Opens web pages in the player's browser. The program opens all its pages here.</summary>
public static class WebAddress
{
    /// <summary>Returns false if it is no http or https address, or there is no browser.</summary>
    public static bool Open(string address, ProgramStarter? start = null)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            // The address itself is not logged, since it may contain a token.
            Log.Warning($"Only http and https addresses are opened, not '{uri?.Scheme ?? "a broken one"}'.");
            return false;
        }
        start ??= Programs.Start;
        return OperatingSystem.IsWindows()
            ? start("rundll32", "url.dll,FileProtocolHandler", uri.AbsoluteUri)
            : start(OperatingSystem.IsMacOS() ? "open" : "xdg-open", uri.AbsoluteUri);
    }
}
