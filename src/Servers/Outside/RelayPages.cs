using System.Text;
using Newtonsoft.Json;

namespace Pexa.Servers;

/// <summary>Stands in for a relay service, which lets players join a host by a code. On one machine no data has to be
/// relayed, so this is only a table of the hosts' ports by join code. It serves testers only.</summary>
public sealed class RelayPages
{
    const int MaxAllocations = 64;
    const int BindMilliseconds = 10_000;
    const string Region = "this-machine";

    /// <param name="Id">Only the host knows this id, and needs it to bind and release the allocation.</param>
    sealed record Allocation(Guid Id, string Code, long Made)
    {
        public ushort Port { get; set; }
    }

    readonly MetaServer _server;
    readonly List<Allocation> _allocations = [];
    int _lastCode;

    public RelayPages(MetaServer server)
    {
        _server = server;
        server.Pages.Map("relay", Serve);
    }

    /// <summary>Simulates a failure of the service.</summary>
    public bool IsDown { get; set; }

    static PageAnswer Json(object value) =>
        new(Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(value)), "application/json");

    static PageAnswer Refusal(int status, string text) => new(Encoding.UTF8.GetBytes(text), "text/plain", status);

    PageAnswer Serve(PageRequest request)
    {
        if (!_server.IsTester)
            return Refusal(403, "The relay serves testers only.");
        if (IsDown)
            return Refusal(503, "The relay is having a nap.");

        lock (_allocations)
        {
            _allocations.RemoveAll(old => old.Port == 0 && Environment.TickCount64 - old.Made > BindMilliseconds);
            return request.Rest.Split('/') switch
            {
                ["regions"] => Json(new[] { new { Id = Region, Description = "Loopback" } }),
                ["allocate"] => Allocate(request.Query["region"]),
                ["join"] => Join(request.Query["code"]?.Trim()),
                [var id, .. var action] when _allocations.Find(known => $"{known.Id}" == id) is { } allocation =>
                    Change(allocation, action),
                _ => Refusal(404, "The relay knows no such allocation."),
            };
        }
    }

    PageAnswer Allocate(string? region)
    {
        if (region is not (null or "" or Region))
            return Refusal(404, "The relay has no such region.");

        // Hosts that have crashed don't release their allocations, so the oldest is dropped when the table is full.
        if (_allocations.Count == MaxAllocations)
            _allocations.RemoveAt(0);
        _allocations.Add(new Allocation(Guid.NewGuid(), $"TOY{++_lastCode:000}", Environment.TickCount64));
        return Describe(_allocations[^1].Id, port: 0);
    }

    PageAnswer Join(string? code) =>
        _allocations.Find(open => open.Port != 0 && open.Code.Equals(code, StringComparison.OrdinalIgnoreCase))
            is { } host
            ? Describe(Guid.NewGuid(), host.Port)
            : Refusal(404, "Nobody hosts a game with that code.");

    PageAnswer Change(Allocation allocation, string[] action)
    {
        switch (action)
        {
            case ["code"]:
                return Json(allocation.Code);
            case ["bind", var text] when ushort.TryParse(text, out var port):
                allocation.Port = port;
                return Json(true);
            case ["release"]:
                return Json(_allocations.Remove(allocation));
            default:
                return PageAnswer.NotFound;
        }
    }

    static PageAnswer Describe(Guid id, ushort port) =>
        Json(
            new
            {
                Id = id,
                Region,
                Address = "127.0.0.1",
                Port = port,
            }
        );
}
