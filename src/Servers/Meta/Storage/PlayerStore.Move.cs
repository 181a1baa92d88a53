namespace Pexa.Servers;

sealed partial class PlayerStore
{
    /// <summary>Whether these players have been copied to another file. It is stored in <c>user_version</c>, a number
    /// that SQLite keeps in each file for the application.</summary>
    public bool HasMoved
    {
        get => (long)Run("PRAGMA user_version")! != 0;
        set => Run($"PRAGMA user_version = {(value ? 1 : 0)}");
    }

    /// <summary>Copies the players of another file, and the receipts that they have handed in. If an account belongs to
    /// a player in each of the two files, it belongs to the more recently played of them from now on.</summary>
    public void TakeIn(PlayerStore other)
    {
        foreach (var id in other.Column("SELECT id FROM players ORDER BY id").Cast<long>())
        {
            var player = other.Load(id)!;
            var accounts = other
                .AccountsOf(id)
                .FindAll(account => FindPlayer(account) is not { } own || player.IsNewerThan(Load(own)!));
            if (accounts.Count == 0)
                continue;
            player.Player.PlayerId = NewPlayerId();
            Save(player);
            foreach (var account in accounts)
                Link(account, player.Player.PlayerId);
        }
        foreach (var receipt in other.Column("SELECT id FROM receipts").Cast<string>())
            TryAddReceipt(receipt);
        Commit();
    }

    List<object> Column(string sql)
    {
        using var command = Command(sql);
        using var rows = command.ExecuteReader();
        var values = new List<object>();
        while (rows.Read())
            values.Add(rows[0]);
        return values;
    }
}
