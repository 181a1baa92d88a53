namespace Pexa.Meta.Platform.Accounts;

/// <summary>Sends requests to the account service. It doesn't use the game's usual web requests, because those are
/// logged.</summary>
public static class AccountWeb
{
    static readonly HttpClient Web = new(new SocketsHttpHandler { AllowAutoRedirect = false, UseProxy = false })
    {
        Timeout = TimeSpan.FromSeconds(10),
    };

    public static IObservable<string> Get(string address, string bearerToken) =>
        Send(() => new(HttpMethod.Get, address) { Headers = { Authorization = new("Bearer", bearerToken) } });

    /// <summary>Submits the form of the stand-in's sign-in page, and returns the address to which a browser would be
    /// redirected.</summary>
    public static IObservable<string> SignIn(string address, string name) =>
        Send(() =>
            new(HttpMethod.Post, address)
            {
                Headers = { Accept = { new("text/plain") } },
                Content = new FormUrlEncodedContent([new("name", name)]),
            }
        );

    static IObservable<string> Send(Func<HttpRequestMessage> create) =>
        Streams.RunInBackground(async cancel =>
        {
            using var request = create();
            using var response = await Web.SendAsync(request, cancel);
            return await response.EnsureSuccessStatusCode().Content.ReadAsStringAsync(cancel);
        });
}
