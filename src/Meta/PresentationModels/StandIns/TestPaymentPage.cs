namespace Pexa.Meta.PresentationModels;

/// <summary>Pays on the stand-in server's payment page without opening a browser.</summary>
public static class TestPaymentPage
{
    static readonly HttpClient Web = new(new SocketsHttpHandler { AllowAutoRedirect = false, UseProxy = false })
    {
        Timeout = TimeSpan.FromSeconds(10),
    };

    public static bool IsAt(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri)
        && uri.IsLoopback
        && uri.AbsolutePath.StartsWith("/pay/", StringComparison.Ordinal);

    /// <summary>Pays, and fires once with whether the payment was accepted.</summary>
    public static IObservable<bool> Pay(string address) =>
        Streams
            .RunInBackground(async cancel =>
            {
                using var response = await Web.PostAsync(address, null, cancel);
                return response.IsSuccessStatusCode;
            })
            .Catch(Observable.Return(false));
}
