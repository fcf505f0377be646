return {news = "is three days away."}
