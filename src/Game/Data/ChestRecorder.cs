using Orvo.Game.Base;

namespace Orvo.Game.Data;

/// <summary>The chests that the player lately bought, the cards that he sold and the career rewards that he took, for reports of failed calls.</summary>
public class ChestRecorder
{
    private readonly List<Record> _records = [];

    public record struct Record(DateTime Time, string Type, int Count);

    public void Add(string type) => Add(1, type);

    public void Add(int count, string type) => _records.Add(new Record(DateTime.UtcNow, type, count));

    public int GetCount(int minutes) => Last(minutes).Sum(record => record.Count);

    public string GetHistory(int minutes) => JsonMediator.SerializeObject(Last(minutes).ToList());

    public void Clear() => _records.Clear();

    private IEnumerable<Record> Last(int minutes)
    {
        var from = DateTime.UtcNow.AddMinutes(-minutes);
        return _records.Where(record => record.Time >= from);
    }
}
