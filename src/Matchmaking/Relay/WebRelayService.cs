/*
 * Turns each relay operation into a POST with an empty body, whose arguments are in the path or
 * query. Ask runs the blocking Post on a worker thread and completes its task on the main thread.
 * Post parses the JSON answer, and reports refusals and connection errors as
 * RelayServiceException.
 */
using Newtonsoft.Json;

namespace Pexa.Matchmaking;

/// <summary>Uses a relay service over HTTP. Its requests are not logged, because they contain the allocation's id,
/// which only the host may know.</summary>
public sealed class WebRelayService(string url) : IRelayService
{
    /// <summary>
    /// Shared by all instances, so that connections are reused.
    /// </summary>
    static readonly HttpClient Web = new(new SocketsHttpHandler { UseProxy = false })
    {
        // When this runs out, Send throws a TaskCanceledException, which Post converts.
        Timeout = TimeSpan.FromSeconds(10),
    };

    public Task<RelayRegion[]> ListRegions() => Ask<RelayRegion[]>("regions");

    public Task<RelayAllocation> CreateAllocation(string? region) =>
        Ask<RelayAllocation>($"allocate?region={Uri.EscapeDataString(region ?? "")}");

    public Task<string> GetJoinCode(Guid allocation) => Ask<string>($"{allocation}/code");

    /// <summary>
    /// The Boolean is not passed on; a refusal arrives as an exception, through the status code.
    /// </summary>
    public Task Bind(Guid allocation, int port) => Ask<bool>($"{allocation}/bind/{port}");

    public Task Release(Guid allocation) => Ask<bool>($"{allocation}/release");

    public Task<RelayAllocation> JoinAllocation(string joinCode) =>
        Ask<RelayAllocation>($"join?code={Uri.EscapeDataString(joinCode)}");

    Task<T> Ask<T>(string path) => MainThreadTasks.OnWorker(() => Post<T>(path));

    T Post<T>(string path)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, $"{url}/{path}")
            {
                Content = new StringContent(""),
            };
            using var response = Web.Send(request);
            using var body = new StreamReader(response.Content.ReadAsStream());
            var text = body.ReadToEnd();
            // The body of an error answer becomes the message. The filter below doesn't match this
            // exception, so it reaches the caller unchanged.
            if (!response.IsSuccessStatusCode)
                throw new RelayServiceException(text);
            return JsonConvert.DeserializeObject<T>(text)
                ?? throw new RelayServiceException("The relay has said nothing.");
        }
        catch (Exception error) when (error is HttpRequestException or TaskCanceledException or JsonException)
        {
            throw new RelayServiceException("The relay can't be reached.", error);
        }
    }
}
