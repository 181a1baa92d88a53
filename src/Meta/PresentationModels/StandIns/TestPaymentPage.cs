namespace Pexa.Meta.PresentationModels;

/// <summary>The button of the stand-in server's payment page, for those who don't want to open a browser for it.</summary>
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

    /// <summary>Tells once whether the page took the payment.</summary>
    public static IObservable<bool> Pay(string address) =>
        Streams
            .RunInBackground(async unwanted =>
            {
                using var response = await Web.PostAsync(address, null, unwanted);
                return response.IsSuccessStatusCode;
            })
            .Catch(Observable.Return(false));
}
