document.title = 'QOR-TV';
